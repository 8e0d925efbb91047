using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Serves one car at a time and is told which.</summary>
public abstract class InitializePlayer : Component
{
    public ICar? Car { get; private set; }

    /// <summary>The same car when it has an engine.</summary>
    public CarController? carController { get; private set; }

    /// <summary>Lets the former car go and takes on this one; null to be without.</summary>
    public virtual void Init(ICar? car)
    {
        UnInit();
        Car = car;
        if (car is CarController physical)
        {
            Init(physical);
        }
    }

    public virtual void UnInit()
    {
        Car = null;
        carController = null;
    }

    protected virtual void Init(CarController car) => carController = car;
}
