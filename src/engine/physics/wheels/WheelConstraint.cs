using Jitter2.Dynamics.Constraints;

namespace Tovan.Engine.Physics;

/// <summary>Enters a wheel's row into the solver.</summary>
internal sealed unsafe class WheelConstraint : Constraint<WheelRow>
{
    /// <summary>Once for all wheels: the solver keeps each entry, and has room for so many only.</summary>
    private static readonly uint s_dispatch = RegisterFullConstraint(&WheelRow.Prepare, &WheelRow.Iterate);

    protected override void Create()
    {
        DispatchId = s_dispatch;
        base.Create();
    }
}
