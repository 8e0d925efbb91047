using System.Numerics;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Another human of free roam. While he follows in a convoy, the convoy moves his car.</summary>
public sealed class OtherPlayerView : GamePlay.OtherPlayerView, IFormationView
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
            if (Role == FormationRole.Teammate && GetCarSimulator() is { } car)
            {
                car.Follow(value, before);
            }
        }
    }

    public override void OnInit(PlayerModelData? data)
    {
        base.OnInit(data);
        if (data is not null)
        {
            data.PlayerPrivateData.OnWheelTuningChanged = OnWheelTuningChanged;
        }
    }

    public override void OnRemove()
    {
        Data().PlayerPrivateData.OnWheelTuningChanged = null;
        base.OnRemove();
    }

    public override void UpdateRigidbodyTransform(Vector3 pos, Quaternion rot)
    {
        bool isFollowing = Role == FormationRole.Teammate;
        base.UpdateRigidbodyTransform(isFollowing ? _curState.Pos : pos, isFollowing ? _curState.Rot : rot);
    }

    public void SetFollowModeEnable(bool enable, bool isMyTeam) => SetRole(enable ? FormationRole.Teammate : FormationRole.None, 0);

    public void SetBeFollowedModeEnable(bool enable, bool isMyTeam) => SetRole(enable ? FormationRole.Leader : FormationRole.None, enable && isMyTeam ? 1 : 0);

    public void SetCollidersEnabled(bool enable) => GetCarSimulator()?.SetCollidersEnabled(enable);

    protected override void OnPredictTransform(Vector3 pos, Vector3 velocity, Quaternion rot, Vector3 angularVelocity)
    {
        if (Role != FormationRole.Teammate)
        {
            base.OnPredictTransform(pos, velocity, rot, angularVelocity);
        }
    }

    /// <summary>Nothing hurts here.</summary>
    protected override void LoadOtherPoisonDamage()
    {
    }

    protected override void LoadCarParameter()
    {
        base.LoadCarParameter();
        OnWheelTuningChanged();
    }

    /// <param name="title">Of the name over the car: 0 plain, 1 leads the player's convoy.</param>
    private void SetRole(FormationRole role, int title)
    {
        Role = role;
        Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_BG, Uid(), title);
    }

    private void OnWheelTuningChanged()
    {
        if (GetCarSimulator() is { CarParameter: not null } car)
        {
            car.CarWheelModify.SetDataFromString(Data().PlayerPrivateData.CurrentWheelTuning);
            car.UseCarWheelModify();
        }
    }
}
