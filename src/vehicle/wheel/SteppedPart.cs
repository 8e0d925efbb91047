namespace Tovan.Vantorra.Car;

/// <summary>Hands the engine's step on under another name: on wheels <c>OnPhysicsStep</c> is an event that others follow.</summary>
public abstract class SteppedPart : MoveableDO
{
    protected sealed override void OnPhysicsStep() => StepPart();

    protected abstract void StepPart();
}
