using System.Globalization;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The points of both sides, racer by racer: first as they stand, then as they are.</summary>
internal sealed class TeamBoard
{
    private readonly HudBanner PK_TeamPKResult;
    private readonly GameHUDTeamPanel _panel;
    private readonly Side _left;
    private readonly Side _right;

    public TeamBoard(MatchHud hud, GameHUDTeamPanel panel)
    {
        _panel = panel;
        PK_TeamPKResult = new HudBanner(hud, panel.TeamPKResult, VoiceKind.Board, panel.BoardTop);
        panel.BtnExpand.Clicked.Add(() => panel.BoardData.SetActive(!panel.BoardData.SceneObject.ActiveSelf));
        _left = new Side(panel.LeftPlayers, panel.LeftScore, isLeft: true);
        _right = new Side(panel.RightPlayers, panel.RightScore, isLeft: false);
    }

    public void Show() => PK_TeamPKResult.Show();

    public void Hide() => PK_TeamPKResult.Hide();

    /// <param name="secondsLeft">None once the duel is decided.</param>
    public void Fill(PKMatchInfoModelData duel, PlayerModelData viewer, int? secondsLeft)
    {
        int team = viewer.Team;
        duel.UpdatePlayerScoresAndRanks();
        bool isSource = duel.SourceTeam == team;
        AddRacers(_left, isSource ? duel.SourcePlayers : duel.TargetPlayers);
        AddRacers(_right, isSource ? duel.TargetPlayers : duel.SourcePlayers);

        // Who is still on his way has no row, but his points decide as well.
        Show(secondsLeft, duel.MyTeamScore, duel.EnemyTeamScore);
        _panel.Win.SetActive(duel.WinTeamList.Contains(team));
        _panel.Fail.SetActive(duel.WinTeamList.Count > 0 && !duel.WinTeamList.Contains(team));
        _panel.Rank.SetActive(false);
        _panel.Reason.Value = secondsLeft is null ? ReasonOf(duel, viewer) : "";
    }

    /// <summary>The own team against the best of the others.</summary>
    public void Fill(FinalDuelInfoModelData final, PlayerModelData viewer, int? secondsLeft)
    {
        final.UpdatePlayerScoresAndRanks();
        int rival = 0;
        int best = 0;
        foreach ((int team, int score) in final.AllTeamScores)
        {
            if (team != viewer.Team && score > best)
            {
                (rival, best) = (team, score);
            }
        }

        foreach (int uid in final.PlayerList)
        {
            if (DataUtils.GetPlayer(uid) is { } player && (player.Team == viewer.Team || player.Team == rival) && (final.FinalDuelComplete(uid) || player.FinalScore > 0))
            {
                (player.Team == viewer.Team ? _left : _right).Add(
                    new TeamBoardRow(uid, player.Nickname, player.Index, player.FinalIndividualRank, player.FinalVirtualScore, TimeOf(final, uid)));
            }
        }

        Show(secondsLeft, final.MyTeamScore, final.OpTeamScore);
        _panel.Win.SetActive(false);
        _panel.Fail.SetActive(false);
        _panel.Rank.SetActive(viewer.Rank > 0);
        _panel.Rank.Value = Texts.Of("Hud.TeamPlace", viewer.Rank.Value); // his own in the race is often another
        _panel.Reason.Value = "";
    }

    /// <summary>What no row says: why it ended so where nobody has arrived, and what a defeat means.</summary>
    private static string ReasonOf(PKMatchInfoModelData duel, PlayerModelData viewer)
    {
        Fate fate = Fates.Current?.In(duel, viewer) ?? Fate.Open;
        string? why = Fates.ReasonFor(duel, fate);
        string? standing = fate switch
        {
            Fate.OutByDuel => "Hud.Out",
            Fate.DuelLost => "Hud.StillIn",
            _ => null,
        };
        return string.Join(" · ", new[] { why, standing }.OfType<string>().Select(static term => Texts.Of(term)));
    }

    private static void AddRacers(Side side, IReadOnlyList<PKPlayerModelData> racers)
    {
        foreach (PKPlayerModelData racer in racers)
        {
            if (racer.Completed)
            {
                side.Add(new TeamBoardRow(racer.Uid, DataUtils.GetPlayer(racer.Uid)?.Nickname ?? "", racer.Index, racer.CalcRank, racer.CalcScore, racer.CompleteDuration));
            }
        }
    }

    private static long TimeOf(FinalDuelInfoModelData final, int uid)
    {
        foreach (FinalDuelCompletePlayerInfoModelData complete in final.CompleteList)
        {
            if (complete.Uid == uid)
            {
                return complete.TotalTimeMs;
            }
        }

        return 0;
    }

    private void Show(int? secondsLeft, int left, int right)
    {
        _panel.Calcing.SetActive(secondsLeft is not null);
        _panel.Result.SetActive(secondsLeft is null);
        _left.Show(left);
        _right.Show(right);
        float part = left + right == 0 ? 0.5f : (float)left / (left + right);
        (secondsLeft is null ? _panel.ResultProgress : _panel.CalcingProgress).FillAmount = part;
        if (secondsLeft is { } seconds)
        {
            MatchCountDowns.ShowFinalCountdown(_panel.BoardSeconds, seconds);
        }
    }

    /// <summary>A column; its rows are used again.</summary>
    private sealed class Side(RectTransform players, Text shownScore, bool isLeft)
    {
        private readonly List<TeamBoardRow> _rows = [];
        private readonly List<TeamPkResultPlayerItem> _items = [];

        public void Add(TeamBoardRow row) => _rows.Add(row);

        /// <summary>What was added, the best first.</summary>
        public void Show(int score)
        {
            _rows.Sort(static (a, b) => b.Score != a.Score ? b.Score.CompareTo(a.Score) : a.Index.CompareTo(b.Index));
            while (_items.Count < _rows.Count)
            {
                _items.Add(QaviFactory.Instantiate<TeamPkResultPlayerItem>(players)!);
            }

            for (int i = 0; i < _items.Count; i++)
            {
                _items[i].SetActive(i < _rows.Count);
                if (i < _rows.Count)
                {
                    _items[i].SetData(_rows[i], isLeft);
                }
            }

            shownScore.Value = score.ToString(CultureInfo.InvariantCulture);
            _rows.Clear();
        }
    }
}
