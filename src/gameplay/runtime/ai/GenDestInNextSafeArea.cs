using System.Numerics;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Picks a place that the storm will leave free.</summary>
public sealed class GenDestInNextSafeArea : ChooseTask
{
    protected override bool Choose()
    {
        if (DataUtils.circleData is not { } circle || (circle.AfterRadius == 0 && circle.PreRadius == 0))
        {
            return false;
        }

        Vector3 centre = circle.AfterCenter.ToVector3() with { Y = 0 };
        GoToOpenPlace(() =>
        {
            (float sine, float cosine) = MathF.SinCos(Chance.Value * MathF.Tau);
            return centre + (new Vector3(cosine, 0, sine) * Chance.Range(0, (float)circle.AfterRadius.Value));
        });
        return true;
    }
}
