using System.Numerics;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A computer driver of free roam. He can be followed, and follow: then the convoy moves his car, and whoever steers him reports where it is.</summary>
public sealed class AIPlayerView : GamePlay.AIPlayerView, IFormationView
{
    private Sample _curState;

    public int TeamId { get; set; }

    public bool Valid => CanSync;

    public FormationRole Role { get; set; }

    public Sample CurState
    {
        get => _curState;
        set
        {
            Vector3 before = _curState.Pos;
            _curState = value;
            if (IsFollowing && GetCarSimulator() is { } car)
            {
                car.Follow(value, before);
            }
        }
    }

    protected override bool MayDrive => !IsFollowing;

    /// <summary>He goes on from where the convoy has brought him.</summary>
    protected override bool IsUnderWay => Data().Position.Tick > 1;

    protected override bool IsReported => IsFollowing ? IsInControl : base.IsReported;

    private bool IsFollowing => Role == FormationRole.Teammate;

    public override PositionInfo GetSendPosInfo()
    {
        PositionInfo info = base.GetSendPosInfo();
        if (IsFollowing)
        {
            // The base counts the report; what it says is the convoy's.
            info.From(new PositionModel(posTick - 1, _curState.Pos, _curState.Velocity, _curState.Rot, _curState.AngularVelocity, _curState.Horizontal, _curState.DriveState));
        }

        return info;
    }

    public override void UpdateRigidbodyTransform(Vector3 pos, Quaternion rot) =>
        base.UpdateRigidbodyTransform(IsFollowing ? _curState.Pos : pos, IsFollowing ? _curState.Rot : rot);

    public void SetFollowModeEnable(bool enable, bool isMyTeam)
    {
        if (enable == IsFollowing)
        {
            return;
        }

        Role = enable ? FormationRole.Teammate : FormationRole.None;
        if (enable)
        {
            _curState = new Sample(((IFormationView)this).PositionModel);
            GiveWheel();
        }
        else if (IsInControl)
        {
            TakeWheel().Forget();
        }
    }

    public void SetBeFollowedModeEnable(bool enable, bool isMyTeam)
    {
        Role = enable ? FormationRole.Leader : FormationRole.None;
        Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_BG, Uid(), enable && isMyTeam ? 1 : 0);
    }

    public void SetCollidersEnabled(bool enable) => GetCarSimulator()?.SetCollidersEnabled(enable);

    protected override void OnPredictTransform(Vector3 pos, Vector3 velocity, Quaternion rot, Vector3 angularVelocity)
    {
        if (!IsFollowing)
        {
            base.OnPredictTransform(pos, velocity, rot, angularVelocity);
        }
    }

    /// <summary>Nothing hurts here.</summary>
    protected override void LoadOtherPoisonDamage()
    {
    }
}
