using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Sound;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The crate of an airdrop, in the air and on the ground.</summary>
public sealed class AirdropItem : InteractItem
{
    private const string EngineSpeed = "RPM_Others_UAV";

    private AudioEmitter? emitterFlying;
    private AudioEmitter? emitterGround;

    /// <summary>Shown in the air.</summary>
    public ParticleEmitter? FlyParticle { get; set; }

    /// <summary>Shown on the ground.</summary>
    public ParticleEmitter? IdleParticle { get; set; }

    /// <summary>Carries the crate down.</summary>
    public SceneObject? Drone { get; set; }

    /// <summary>Metres, for cars that are no better than the player's.</summary>
    public float LowerLevelPickupRadius { get; set; } = 10;

    /// <summary>Metres above the sea at which it flies.</summary>
    public float FlyHeight { get; set; } = 500;

    public override EInteractItem ItemType => EInteractItem.Airdrop;

    // km/h, for the sound.
    [Transient]
    public float HSpeedInHour { get; set; }

    [Transient]
    public float VSpeedInHour { get; set; }

    [Transient]
    public int CarId { get; set; }

    [Transient]
    public int CarLevel { get; set; }

    [Transient]
    public AirdropState State { get; private set; }

    [Transient]
    public AirdropInfoModelData? airDropData { get; set; }

    [Transient]
    public bool HasPickup { get; set; }

    [Transient]
    public AirdropPhase Phase { get; private set; }

    [Transient]
    public int AirdropIndex
    {
        get => Id;
        set => Id = value;
    }

    [Transient]
    public float PickupRadius
    {
        get => Radius;
        set => SetReach(value);
    }

    public void SetState(AirdropState state)
    {
        State = state;
        switch (state)
        {
            case AirdropState.AirdropStateUndefined or AirdropState.AirdropStatePrepare:
                Switch(FlyParticle, true);
                Switch(IdleParticle, false);
                break;
            case AirdropState.AirdropStateAvailable:
                Kernel.Event.Invoke(GameplayEvent.SHOW_MINIMAP_AIRDROP_ICON, airDropData!, this);
                Switch(IdleParticle, true);
                FadeOut(FlyParticle, 1).Forget();
                break;
            case AirdropState.AirdropStatePickedUp:
                Kernel.Event.Invoke(EventName.DISABLE_MINIMAP_AIRDROP_ICON, AirdropIndex);
                if (Drone)
                {
                    Drone.SetActive(false);
                }

                Switch(FlyParticle, false);
                FadeOut(IdleParticle, 3).Forget();
                break;
        }
    }

    public void SetPhase(AirdropPhase phase)
    {
        Phase = phase;
        if (Drone)
        {
            Drone.SetActive(phase != AirdropPhase.Flying);
        }
    }

    public void CheckRadius() => PickupRadius = CarLevel < DataUtils.MyData?.CarLevel ? LowerLevelPickupRadius : DataUtils.configData?.PickUpAirdropRange.Value ?? 0;

    public void OnPickup()
    {
        HasPickup = true;
        Offer(isThere: false);
    }

    public override void ShowInteraction(CarController? car)
    {
        // In the air there is nothing to take. Of a crate that somebody has emptied the player hears so.
        if (IsSelfCar(car) && State is AirdropState.AirdropStateAvailable or AirdropState.AirdropStatePickedUp)
        {
            base.ShowInteraction(car);
            Offer(isThere: true);
        }
    }

    public override void OnInteracting(CarController? car)
    {
        // Somebody may wait below it for the landing.
        if (!IsInteracting)
        {
            ShowInteraction(car);
        }
    }

    public override void HideInteraction(CarController? car)
    {
        if (IsSelfCar(car))
        {
            base.HideInteraction(car);
            Offer(isThere: false);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        emitterFlying = FlyParticle ? FlyParticle.GetComponent<AudioEmitter>() : null;
        emitterGround = IdleParticle ? IdleParticle.GetComponent<AudioEmitter>() : null;
        this.Listen(EventName.ON_SELF_PLAYER_CAR_LEVEL_CHANGED, OnSelfPlayerCarLevelChanged);
    }

    protected override void OnFrame()
    {
        if (emitterFlying && emitterFlying.SceneObject.ActiveInHierarchy)
        {
            emitterFlying.SetParameter(EngineSpeed, Phase switch
            {
                AirdropPhase.Flying => HSpeedInHour,
                AirdropPhase.Landing => VSpeedInHour,
                _ => 0,
            });
        }
    }

    private static void Switch(ParticleEmitter? effect, bool isOn)
    {
        if (effect)
        {
            effect.SceneObject.SetActive(isOn);
        }
    }

    private async GameTask FadeOut(ParticleEmitter? effect, float seconds)
    {
        if (effect)
        {
            effect.Stop();
            await GameTask.Delay(seconds, DestroyToken);
            Switch(effect, false);
        }
    }

    private void Offer(bool isThere) => Kernel.Event.Invoke(GameplayEvent.ShowAirdropInteractUI, isThere, AirdropIndex, airDropData!);

    private void OnSelfPlayerCarLevelChanged(int level)
    {
        if (CarLevel < level)
        {
            PickupRadius = LowerLevelPickupRadius;
        }
    }
}
