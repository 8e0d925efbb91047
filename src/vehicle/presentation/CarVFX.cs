using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The engine and nitro effects of a model, for the car that wears it.</summary>
public class CarVFX : Component
{
    private double _n2oEnds;

    public ICar? Car { get; private set; }

    /// <summary>Flames, light and sound; switched on while nitro burns.</summary>
    public SceneObject? N2O { get; set; }

    public bool N2OPlaying { get; private set; }

    public virtual void Initialize(ICar car) => Car = car;

    public virtual void UnInitialize()
    {
        StopN2O();
        Car = null;
    }

    /// <summary>Ends by itself; a new start takes the place of the last.</summary>
    /// <param name="time">Seconds.</param>
    /// <param name="level">0 for the little one of a good landing.</param>
    public virtual void StartN2O(float time, VehiclePowerType powerType, bool localPlayer, short level)
    {
        _n2oEnds = Clock.Time + time;
        Switch(true);
    }

    public virtual void StopN2O() => Switch(false);

    protected override void OnFrame()
    {
        if (N2OPlaying && Clock.Time > _n2oEnds)
        {
            StopN2O();
        }
    }

    private void Switch(bool isOn)
    {
        N2OPlaying = isOn;
        if (N2O)
        {
            N2O.SetActive(isOn);
        }
    }
}
