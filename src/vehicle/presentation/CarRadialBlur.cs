using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Car;

/// <summary>Tells how much speed blurs the edges of the picture.</summary>
public class CarRadialBlur : CarComponent
{
    private CarController? _carController;
    private float lastIntensity;

    protected override void OnCreated() => _carController = GetComponent<CarController>();

    /// <summary>Only the player's own car blurs the player's view.</summary>
    protected override void OnFrame()
    {
        if (!_carController || !_carController.IsPlayerVehicle)
        {
            return;
        }

        Config config = _carController.CarComponents.CarRadialBlur;
        Tell(MathEx.InverseLerp(config.MinSpeedInHour, config.MaxSpeedInHour, _carController.SpeedInHour));
    }

    protected override void OnDisabled() => Tell(0);

    protected override void OnDestroyed() => Kernel.Event.Invoke(EventName.RemoveRadialBlur);

    private void Tell(float intensity)
    {
        if (intensity != lastIntensity)
        {
            lastIntensity = intensity;
            Kernel.Event.Invoke(EventName.UPDATE_POSTPROCESSING_RADIAL_BLUR, intensity);
        }
    }

    [ContentRecord]
    public sealed class Config
    {
        public float MinSpeedInHour = 160;
        public float MaxSpeedInHour = 170;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
