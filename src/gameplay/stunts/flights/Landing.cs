using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>A landing, as the car's own judge grades it.</summary>
public sealed class Landing : MultiplyScorer
{
    private const float ShortestGap = 0.5f;

    /// <summary>Seconds after the wheels have touched in which the springs may still give way: only then is it known how good it was.</summary>
    private const float SettlingSeconds = 0.25f;

    private float _lastTime = float.MinValue;
    private int? _grade;

    public override void OnUpdate(float dt)
    {
        if (_grade is { } grade && Now - _lastTime >= SettlingSeconds)
        {
            _grade = null;

            // None comes late, after a pause in which no stunt counts.
            if (Now - _lastTime < ShortestGap)
            {
                RequestExecute(grade);
            }
        }
    }

    protected override void Begin()
    {
        _grade = null;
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

    /// <summary>A car bounces: what follows at once is the same landing, and can only spoil it.</summary>
    private void Tell(int level)
    {
        if (Now - _lastTime < ShortestGap)
        {
            _grade = _grade is { } grade ? Math.Min(grade, level) : null;
            return;
        }

        _lastTime = Now;
        _grade = level;
        Kernel.Event.Invoke(new EventLanding(level));
    }
}
