/*
 * Sets a goal two metres short of the player with the given uid, on the side the driver comes
 * from, or returns false when he is not found.
 */
using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Heads for a certain player.</summary>
public sealed class ChaseTargetPlayer : ChooseTask
{
    private const float MetresShort = 2;

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    protected override bool Choose()
    {
        if (Drivers.Find(curTargetPlayer.Value) is not { } target)
        {
            return false;
        }

        // Straight above or below him no flat direction is left, so Z stands in.
        Vector3 way = Vectors.Normalise(Vectors.Flat(target.Pos() - Here));
        GoTo(target.Pos() - ((way == default ? Vector3.UnitZ : way) * MetresShort));
        return true;
    }
}
