using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The engine and nitro effects of a model, for the car that wears it.</summary>
public class CarVFX : Component
{
    public ICar? Car { get; private set; }

    public virtual void Initialize(ICar car) => Car = car;

    public virtual void UnInitialize() => Car = null;
}
