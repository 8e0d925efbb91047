using System.Numerics;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Another human of free roam. While he follows in a convoy, the convoy moves his car.</summary>
public sealed class OtherPlayerView : GamePlay.OtherPlayerView, IFormationView
{
    public OtherPlayerView() => Convoy = new ConvoyPlace(GetCarSimulator);

    public ConvoyPlace Convoy { get; }

    public bool Valid => CanSync;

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

    public override void UpdateRigidbodyTransform(Vector3 pos, Quaternion rot) =>
        base.UpdateRigidbodyTransform(Convoy.IsFollowing ? Convoy.State.Pos : pos, Convoy.IsFollowing ? Convoy.State.Rot : rot);

    public void SetFollowModeEnable(bool enable, bool isMyTeam)
    {
        if (enable)
        {
            Convoy.Follow(((IFormationView)this).PositionModel);
        }
        else
        {
            Convoy.DriveAlone();
        }

        ShowTitle(0);
    }

    public void SetBeFollowedModeEnable(bool enable, bool isMyTeam)
    {
        Convoy.Lead(enable);
        ShowTitle(enable && isMyTeam ? 1 : 0);
    }

    public void SetCollidersEnabled(bool enable) => GetCarSimulator()?.SetCollidersEnabled(enable);

    protected override void OnPredictTransform(Vector3 pos, Vector3 velocity, Quaternion rot, Vector3 angularVelocity)
    {
        if (!Convoy.IsFollowing)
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
    private void ShowTitle(int title) => Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_BG, Uid(), title);

    private void OnWheelTuningChanged()
    {
        if (GetCarSimulator() is { CarParameter: not null } car)
        {
            car.CarWheelModify.SetDataFromString(Data().PlayerPrivateData.CurrentWheelTuning);
            car.UseCarWheelModify();
        }
    }
}
