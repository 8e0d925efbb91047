using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A speed trap: it shows those who are fast how fast they are.</summary>
public sealed class SpeedCheckPoint : RoamItem
{
    private const string Clicked = "event:/Ui/Game_Common_SpeedTest";
    private const string FlashLight = "Effect_Vantorra_flashlight";

    public override EInteractItem ItemType => EInteractItem.SpeedCheckPoint;

    /// <summary>km/h.</summary>
    public float ShowTipSpeed { get; set; } = 100;

    protected override void OnTriggerEntered(Collider other)
    {
        if (SelfCarGameTrigger.HullOfSelf(other) is not { } car || car.SpeedInHour < ShowTipSpeed)
        {
            return;
        }

        Engine.Sound.Sounds.Play(Clicked);
        Kernel.Event.Invoke(UIEventName.ShowSpeedCheck, $"{car.SpeedInHour:F0}");
        FlashOf(Camera.Main)?.Play();
    }

    /// <summary>All traps share the flash before the camera.</summary>
    private static ParticleEmitter? FlashOf(Camera? camera)
    {
        if (!camera)
        {
            return null;
        }

        SceneObject? flash = camera.Transform.Find(FlashLight)?.SceneObject;
        if (flash is null && Kernel.Inst.Assets?.Load<SceneObject>($"Assets/Vantorra/BundleResources/VFX/{FlashLight}.prefab") is { } template)
        {
            flash = SceneObject.Instantiate(template, camera.Transform);
            flash.Name = FlashLight;
        }

        return flash?.GetComponentInChildren<ParticleEmitter>();
    }
}
