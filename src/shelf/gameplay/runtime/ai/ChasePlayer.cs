using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Heads for the nearest human who is free, and stops short of him.</summary>
public sealed class ChasePlayer : ChooseTask
{
    private const float MetresShort = 3;

    /// <summary>Metres.</summary>
    public Parameter<float> chaseRange { get; set; } = new();

    protected override bool Choose()
    {
        if (Drivers.NearestFreeHuman(Here, chaseRange.Value) is not { } target)
        {
            return false;
        }

        Vector3 way = Vectors.Normalise(Vectors.Flat(target.Pos() - Here));
        GoTo(target.Pos() - ((way == default ? Vector3.UnitZ : way) * MetresShort));
        return true;
    }
}
