using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The engine sounds of a model, for the car that wears it.</summary>
public class CarSFX : Component
{
    public ICar? Car { get; private set; }

    public virtual void Initialize(ICar car) => Car = car;

    public virtual void UnInitialize() => Car = null;
}
