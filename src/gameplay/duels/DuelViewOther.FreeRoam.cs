using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A duel of others. Of one that a member of the own convoy drives, the whole convoy sees the goal.</summary>
public sealed class DuelViewOther : DuelView
{
    private const int DuelTitle = 2;

    private (int Source, int Target) _uids;
    private bool _isMarked;
    private bool _isGoalShown;

    /// <summary>Against whom a member of the own convoy drove when the names were marked. Convoys change while a duel goes on.</summary>
    private int _rival;

    public override void OnInit(FreeRoamMatchInfoModelData? data)
    {
        base.OnInit(data);
        _uids = data?.DuelUids() ?? default;
    }

    /// <summary>Who leaves the convoy has nothing to do with its race any more, and who joins it has.</summary>
    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        bool isConcerned = bindDataObject is { } duel && duel.State == (int)FreeRoamPkState.FreeRoamPkStateRunning && IsSelfInvolved(out _);
        if (isConcerned == _isGoalShown)
        {
            return;
        }

        _isGoalShown = isConcerned;
        if (isConcerned)
        {
            CreateGoalPoint();
        }
        else
        {
            DestroyGoalPoint();
        }
    }

    public override void OnRemove()
    {
        Mark(false);
        base.OnRemove();
    }

    protected override void OnPKStateChange(int pre, int cur)
    {
        base.OnPKStateChange(pre, cur);
        Mark(cur >= (int)FreeRoamPkState.FreeRoamPkStatePrepare);
        if (cur == (int)FreeRoamPkState.FreeRoamPkStatePrepare && IsSelfInvolved(out _))
        {
            Solo.DuelBanner.Show(PlayerOf(_uids.Source), PlayerOf(_uids.Target), DestroyToken).Forget();
        }
    }

    protected override void OnPlayerArrived(int uid)
    {
        if (IsSelfInvolved(out _))
        {
            base.OnPlayerArrived(uid);
        }
    }

    /// <summary>Somebody else's race is reported by whoever drives in it.</summary>
    protected override bool IsDue(OpaqueActionModel.DuelRequestData request) => false;

    private bool IsSelfInvolved(out int member)
    {
        member = DataUtils.followData is not { } convoys ? 0
            : convoys.IsInMyTeam(_uids.Source) ? _uids.Source
            : convoys.IsInMyTeam(_uids.Target) ? _uids.Target
            : 0;
        return member != 0;
    }

    /// <summary>Names tell who cannot be asked for a duel now, and against whom the own convoy drives.</summary>
    private void Mark(bool isOn)
    {
        if (_isMarked == isOn)
        {
            return;
        }

        _isMarked = isOn;
        if (isOn)
        {
            _rival = !IsSelfInvolved(out int member) ? 0 : member == _uids.Source ? _uids.Target : _uids.Source;
        }

        if (_rival != 0)
        {
            SetTitle(_rival, isOn ? DuelTitle : 0);
            return;
        }

        Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_PK_DISABLE, _uids.Source, isOn);
        Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_PK_DISABLE, _uids.Target, isOn);
    }
}
