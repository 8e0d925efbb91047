/*
 * Listens for finished loops from Begin on and requests its score only when the loop's type equals
 * the one set here.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.FreeRoam;

namespace Vantorra.Logic.GoodGood;

/// <summary>A loop driven through.</summary>
public sealed class GreatCircle : MultiplyScorer
{
    public GreatCircleTrigger.Type type;

    protected override void Begin() => ((ILifetime)this).Listen<GreatCircleCompleteEvent>(loop =>
    {
        if (loop.type == type)
        {
            RequestExecute();
        }
    });
}
