using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>A landing, as the car's own judge grades it.</summary>
public sealed class Landing : MultiplyScorer
{
    private const float ShortestGap = 0.5f;

    private float _lastTime = float.MinValue;

    protected override void Begin()
    {
        if (Car.GetComponent<EvaluateSystem>() is not { } judge)
        {
            return;
        }

        Action perfect = () => Tell(3);
        Action good = () => Tell(2);
        Action fair = () => Tell(1);
        Action poor = () => Tell(0);
        Hear(
            () =>
            {
                judge.FallGround_S += perfect;
                judge.FallGround_A += good;
                judge.FallGround_B += fair;
                judge.FallGround_C += poor;
            },
            () =>
            {
                judge.FallGround_S -= perfect;
                judge.FallGround_A -= good;
                judge.FallGround_B -= fair;
                judge.FallGround_C -= poor;
            });
    }

    /// <summary>A car bounces: what follows at once is the same landing.</summary>
    private void Tell(int level)
    {
        if (Now - _lastTime < ShortestGap)
        {
            return;
        }

        _lastTime = Now;
        RequestExecute(level);
        Kernel.Event.Invoke(new EventLanding(level));
    }
}
