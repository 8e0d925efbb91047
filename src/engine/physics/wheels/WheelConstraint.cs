using Jitter2.Dynamics.Constraints;

namespace Tovan.Engine.Physics;

/// <summary>Enters a wheel's row into the solver.</summary>
internal sealed unsafe class WheelConstraint : Constraint<WheelRow>
{
    protected override void Create()
    {
        DispatchId = RegisterFullConstraint(&WheelRow.Prepare, &WheelRow.Iterate);
        base.Create();
    }
}
