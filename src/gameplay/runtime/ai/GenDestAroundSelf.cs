using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.AI;

namespace Vantorra.AI;

/// <summary>Picks any place at a certain distance.</summary>
public sealed class GenDestAroundSelf : ChooseTask
{
    /// <summary>Metres.</summary>
    public Parameter<float> radius { get; set; } = new(1);

    protected override bool Choose()
    {
        GoToOpenPlace(() =>
        {
            (float sine, float cosine) = MathF.SinCos(Chance.Value * MathF.Tau);
            return (Here with { Y = 0 }) + (new Vector3(cosine, 0, sine) * radius.Value);
        });
        return true;
    }
}
