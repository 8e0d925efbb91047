using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Knows what has become of each driver of a battle, which place that is, who hears of it, and when he has. Displays only show what it says, so nobody reads two stories of one end; what comes after an end waits here until it was read.</summary>
public sealed class Fates : ILifetime
{
    private readonly BattlePlayManager _match;

    /// <summary>The state only says that somebody is out; that the storm did it, the server tells just before.</summary>
    private readonly HashSet<int> _lostInStorm = [];

    /// <summary>Who has heard that he is out, for another reason than a duel.</summary>
    private readonly HashSet<int> _toldOut = [];

    private int _beingTold;

    public Fates(BattlePlayManager match)
    {
        _match = match;
        this.Listen(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, uid => _lostInStorm.Add(uid));
        this.Listen(EventName.SHOW_BROADCAST_REVIVE, (_, revived) =>
        {
            _lostInStorm.Remove(revived);
            _toldOut.Remove(revived);
        });
    }

    /// <summary>None outside battles.</summary>
    public static Fates? Current => (PlayManager.Ins as BattlePlayManager)?.Fates;

    public CancellationToken DestroyToken => _match.ExitToken;

    /// <summary>How many places there are: one for each team, and who drives for himself is a team.</summary>
    public int Places => _match.data.PlayerDatas.Values.Select(static player => player.Team.Value).Distinct().Count();

    private bool IsMatchDecided => _match.data.finalDuelData?.State.Value == (int)FinalState.FinalStateFinish;

    /// <summary>0 while one of his team drives: its place will be his as well.</summary>
    public int PlaceOf(PlayerModelData driver) => IsMatchDecided || !_match.IsTeamSomeoneAlive(driver.Team) ? driver.Rank : 0;

    /// <summary>In the match.</summary>
    public Fate Of(PlayerModelData driver)
    {
        if (driver.IsAlive())
        {
            return IsMatchDecided && driver.Rank == 1 ? Fate.MatchWon : Fate.Open;
        }

        return _lostInStorm.Contains(driver.Uid) ? Fate.OutInStorm
            : (OnlineState)driver.OnlineState.Value is OnlineState.OnlineStateDisconnected or OnlineState.OnlineStateExit ? Fate.Left
            : HasJustLost(driver) ? Fate.OutByDuel
            : Fate.Out;
    }

    /// <summary>In a duel. Whoever has gone out of the match before its end has no part in that.</summary>
    public Fate In(PKMatchInfoModelData duel, PlayerModelData driver)
    {
        Fate fate = Of(driver);
        return fate is Fate.OutInStorm or Fate.Left ? fate
            : !IsWon(duel) ? driver.IsAlive() ? Fate.Open : fate
            : duel.WinTeamList.Contains(driver.Team) ? Fate.DuelWon
            : driver.IsOut() ? Fate.OutByDuel
            : Fate.DuelLost;
    }

    /// <summary>Whether the player hears how a duel ends: he races in it, or watches one who does.</summary>
    public bool IsHeard(PKMatchInfoModelData duel) =>
        (DataUtils.CurPlayerData ?? _match.data.MyData) is { } viewer && duel.ContainsUid(viewer.Uid) && !_toldOut.Contains(viewer.Uid)
        && (In(duel, viewer) is Fate.DuelWon or Fate.DuelLost or Fate.OutByDuel || (!duel.isOver && viewer.IsAlive()));

    /// <summary>He races in a newer one by now: how this one has ended is no news to him.</summary>
    public bool IsPast(PKMatchInfoModelData duel, PlayerModelData viewer)
    {
        foreach (PKMatchInfoModelData other in _match.data.duelInfos.OriginDatas.Values)
        {
            if (other.Id.Value > duel.Id.Value && other.ContainsUid(viewer.Uid))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The news of a lost duel comes just before the state that says whether the losers are out.</summary>
    public GameTask UntilDefeatIsKnown(int[] losers) =>
        GameTask.Until(() => Array.TrueForAll(losers, uid => _match.GetPlayer(uid) is not { } loser || loser.IsOut() || HasJustLost(loser)), DestroyToken);

    public static DuelDecision HowDecided(PKMatchInfoModelData duel) =>
        duel.SourcePlayers.All(static racer => racer.Exited) || duel.TargetPlayers.All(static racer => racer.Exited) ? DuelDecision.Absence
        : duel.AllPlayers.Exists(racer => racer.Completed || IsSeenArrived(duel, racer)) ? DuelDecision.Arrival
        : DuelDecision.Distance;

    /// <summary>The text that says why a duel that nobody finished has ended so; none when somebody has arrived.</summary>
    public static string? ReasonFor(PKMatchInfoModelData duel, Fate fate) => HowDecided(duel) switch
    {
        DuelDecision.Distance => "Hud.NobodyArrived",
        DuelDecision.Absence when fate == Fate.DuelWon => (duel.WinTeamList.Contains(duel.SourceTeam) ? duel.TargetPlayers : duel.SourcePlayers).Count > 1 ? "Hud.RivalsGone" : "Hud.RivalGone",
        _ => null,
    };

    /// <summary>Whoever shows an end hands it in here.</summary>
    public async GameTask Tell(GameTask story)
    {
        _beingTold++;
        try
        {
            await story;
        }
        finally
        {
            _beingTold--;
        }
    }

    public GameTask UntilTold(CancellationToken token) => GameTask.While(() => _beingTold > 0, token);

    /// <summary>Until the player has read what has become of that driver, as far as he reads it at all.</summary>
    public GameTask UntilTold(PlayerModelData driver, CancellationToken token) =>
        GameTask.While(() => _beingTold > 0 || (LostDuelOf(driver) is { } duel && IsHeard(duel) && !_match.HasPlayOverPKMatchInfos.GetValueOrDefault(duel.Id)), token);

    /// <summary>A driver has gone out before the player's eyes: the player himself, or the one whom he watches.</summary>
    public void TellOut(PlayerModelData driver)
    {
        (Fate fate, int place, int places) = (Of(driver), PlaceOf(driver), Places);
        switch (fate)
        {
            case Fate.OutInStorm:
                _toldOut.Add(driver.Uid);
                Kernel.Event.Invoke(GameplayEvent.SHOW_CIRCLE_OUT_BY_CIRCLE, place, places);
                break;
            case Fate.OutByDuel:
                // The end of the duel says it.
                Kernel.Event.Invoke(GameplayEvent.SHOW_PK_FAIL, _match.GetPlayer(driver.DuelUid()), place, places);
                break;
            default:
                _toldOut.Add(driver.Uid);
                Kernel.Event.Invoke(GameplayEvent.SHOW_FATE, fate, place, places);
                break;
        }
    }

    /// <summary>The servers may end a duel just before they hear of an arrival that was on the screen already.</summary>
    private static bool IsSeenArrived(PKMatchInfoModelData duel, PKPlayerModelData racer) =>
        DataUtils.GetPlayer(racer.Uid) is { } driver && driver.PKShouldPlayArrive.ContainsKey(duel.id);

    /// <summary>The last race ends a duel in which nobody has arrived, without a winner.</summary>
    private static bool IsWon(PKMatchInfoModelData duel) => duel.isOver && duel.WinTeamList.Count > 0;

    private bool HasJustLost(PlayerModelData driver) => LostDuelOf(driver) is not null;

    /// <summary>A duel stays listed while its loser goes out.</summary>
    private PKMatchInfoModelData? LostDuelOf(PlayerModelData driver)
    {
        foreach (PKMatchInfoModelData duel in _match.data.duelInfos.OriginDatas.Values)
        {
            if (IsWon(duel) && duel.ContainsUid(driver.Uid) && !duel.WinTeamList.Contains(driver.Team))
            {
                return duel;
            }
        }

        return null;
    }
}
