using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Hands the engine's step on under another name: on cars <c>OnPhysicsStep</c> is an event that others follow.</summary>
public abstract class SteppedVehicle : Component
{
    protected sealed override void OnPhysicsStep() => StepVehicleState();

    protected abstract void StepVehicleState();
}
