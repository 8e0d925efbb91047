using System.Numerics;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using DriveState = Tovan.Vantorra.Car.DriveState;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The way from the start to the goal of a race, with all who are on it. Nothing is sent or kept: it reads the match each frame.</summary>
internal sealed class RaceBoard : HudSection
{
    private const float Length = 572.2f;

    /// <summary>Small steps are smoothed, larger ones taken at once: somebody was moved or has come back.</summary>
    private const float LargestSmoothStep = 0.1f;
    private const float Smoothing = 7;
    private const int NoTime = -1;

    private readonly RectTransform TeamRace;
    private readonly Component TeamRaceMask;
    private readonly Racer[] _myTeamRaceItems;
    private readonly Racer[] _EnemyTeamRaceItems;
    private readonly TovanText ClockTime;
    private readonly Transform _clock;
    private readonly Text?[] _largerClocks;
    private readonly ShownNumber _myScore;
    private readonly ShownNumber _enemyScore;
    private readonly ShownNumber _endScore;
    private int countdown = NoTime;

    public RaceBoard(MatchHud hud) : base(hud)
    {
        TeamRace = hud.Parts.TeamRace;
        TeamRaceMask = hud.Parts.TeamRaceMask;
        ClockTime = hud.Parts.ClockTime;
        _clock = hud.Parts.Clock;
        _largerClocks = [hud.Parts.RaceEndSeconds, hud.Parts.BoardSeconds];
        _myScore = new ShownNumber(hud.Parts.TeamMyScoreText);
        _enemyScore = new ShownNumber(hud.Parts.TeamEnemyScoreText);
        _endScore = new ShownNumber(hud.Parts.EndScore, "+{0}");
        _myTeamRaceItems = Racer.All(hud.Parts.MyTeam);
        _EnemyTeamRaceItems = Racer.All(hud.Parts.EnemyTeam);
        TeamRace.SetActive(false);
    }

    public override void OnUpdate(float dt)
    {
        if (MatchHud.IsFreeRoam)
        {
            return;
        }

        bool isRacing = DataUtils.CurPlayerData is { } selfPlayer && (selfPlayer.InPK()
            ? PlayManager.Ins?.GetPKMatchInfoModelData(selfPlayer.Uid) is { } duel && ShowTeamRaceByMatch(selfPlayer, duel)
            : selfPlayer.InFinalPK() && ShowTeamRaceByFinal(DataUtils.finalDuelData!));
        TeamRace.SetActive(isRacing);
    }

    private bool ShowTeamRaceByMatch(PlayerModelData selfPlayer, PKMatchInfoModelData duel)
    {
        duel.UpdatePlayerScoresAndRanks();
        ShowClock(duel.firstPlayerArrived ? duel.GetRaceCountDown() : 0);
        bool isSource = selfPlayer.Team == duel.SourceTeam;
        Racing(isSource ? duel.SourcePlayers : duel.TargetPlayers, duel.MyPlayers);
        Racing(isSource ? duel.TargetPlayers : duel.SourcePlayers, duel.EnemyPlayers);
        ShowScores(duel.MyPlayers.Count != 1 || duel.EnemyPlayers.Count != 1);
        RaceCourse course = new(duel.StartPoint.ToVector3(), duel.GetTargetPos());
        Place(_myTeamRaceItems, duel.MyPlayers, course);
        Place(_EnemyTeamRaceItems, duel.EnemyPlayers, course);
        _myScore.Set(duel.MyTeamScore);
        _enemyScore.Set(duel.EnemyTeamScore);
        duel.GetEndScorePK(out int endScore);
        _endScore.Set(endScore);
        return true;
    }

    private bool ShowTeamRaceByFinal(FinalDuelInfoModelData final)
    {
        final.UpdatePlayersMyAndEnemy();
        final.UpdatePlayerScoresAndRanks();
        if (Core.Utils.TimeUtil.GetServerTimestamp() < final.RunningTimeMs)
        {
            return false;
        }

        ShowClock(final.FirstFinishTimestampMs > 0 ? final.GetRaceCountDown() : 0);
        ShowScores(Hud.IsTeam);
        RaceCourse course = new(final.StartPoint.ToVector3(), final.GetTargetPos());
        Place(_myTeamRaceItems, final.MyPlayers, course, final);
        Place(_EnemyTeamRaceItems, final.EnemyPlayers, course, final);
        _myScore.Set(final.MyTeamScore);
        _enemyScore.Set(final.OpTeamScore);
        final.GetEndScorePK(out int endScore);
        _endScore.Set(endScore);
        return true;
    }

    private static void Racing(IReadOnlyList<PKPlayerModelData> side, List<PKPlayerModelData> result)
    {
        result.Clear();
        for (int i = 0; i < side.Count; i++)
        {
            if (!side[i].Exited)
            {
                result.Add(side[i]);
            }
        }
    }

    /// <summary>It runs once somebody has arrived.</summary>
    private void ShowClock(int seconds)
    {
        if (countdown != seconds)
        {
            countdown = seconds;
            UIUtils.ShowTimeStringByMs(ClockTime, seconds * 1000L);
        }

        // Between two drivers the race is over when the first arrives: no clock ever runs.
        _clock.SetActive(seconds > 0 && !Array.Exists(_largerClocks, static clock => clock?.SceneObject.ActiveInHierarchy == true));
    }

    private void ShowScores(bool show)
    {
        TeamRaceMask.SetActive(show);
        _endScore.Text.SetActive(show);
    }

    /// <summary>Who has finished a duel leaves the board.</summary>
    private static void Place(Racer[] racers, List<PKPlayerModelData> players, in RaceCourse course)
    {
        for (int i = 0; i < racers.Length; i++)
        {
            PlayerModelData? player = i < players.Count && !players[i].Completed ? DataUtils.GetPlayer(players[i].Uid) : null;
            racers[i].Show(player, player is null ? 0 : PKMatchInfoModelData.GetPlayerRacePlayerPosition(players[i], course));
        }
    }

    /// <summary>Who has finished the last race stays at its goal.</summary>
    private static void Place(Racer[] racers, List<PlayerModelData> players, in RaceCourse course, FinalDuelInfoModelData final)
    {
        for (int i = 0; i < racers.Length; i++)
        {
            PlayerModelData? player = i < players.Count ? players[i] : null;
            racers[i].Show(player, player is null ? 0 : final.GetPlayerRacePlayerPosition(player, course));
        }
    }

    /// <summary>One marker on the way.</summary>
    private sealed class Racer(Transform marker, bool hasSeat)
    {
        private readonly RacerParts _parts = new(marker);
        private DriveState lastState = DriveState.Normal;
        private int _seat = -1;

        public static Racer[] All(Transform side) => [.. side.CopyChildren().Select(marker => new Racer(marker, side.Name == "MyTeam"))];

        public void Show(PlayerModelData? player, float wanted)
        {
            marker.SetActive(player is not null);
            if (player is null)
            {
                return;
            }

            if (hasSeat && _seat != player.Index)
            {
                _seat = player.Index;
                UIUtils.ShowTeamIndexIcon(_parts.Marker, _seat, UIUtils.TeamIndexSpriteType.Position);
            }

            float step = wanted - player.LastPKPosition;
            player.LastPKPosition += MathF.Abs(step) <= LargestSmoothStep ? step * Math.Clamp(Smoothing * Clock.DeltaTime, 0, 1) : step;
            ((RectTransform)marker).AnchoredPosition = new Vector2((player.LastPKPosition - 0.5f) * Length, 0);
            ShowCarDriveState((DriveState)(int)player.Position.DriveState);
        }

        private void ShowCarDriveState(DriveState state)
        {
            if (state == lastState)
            {
                return;
            }

            lastState = state;
            _parts.State.SetActive(state is DriveState.Crashed or DriveState.FlipOver);
            if (state != DriveState.Normal)
            {
                _parts.State.Sprite = Kernel.Inst.Assets?.Load<Sprite>(
                    $"Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/Img_operat_{(state == DriveState.Crashed ? "collision" : "rollover")}.png");
            }
        }
    }
}
