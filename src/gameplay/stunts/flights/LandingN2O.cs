using System.Numerics;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>The nitro that a good landing earns: plain, perfect, and perfect after a full roll.</summary>
public sealed class LandingN2O : MultiplyScorer
{
    private const float FullRoll = 300;

    /// <summary>Seconds after a landing in which it may still earn nitro. A car that only bounces in them is still at the same flight.</summary>
    private const float LongestDecision = 1;

    private float _rolled;
    private float _flewAt;

    protected override void Begin()
    {
        if (Car.GetComponent<N2AcceFallGround>() is { } nitro)
        {
            Hear(() => nitro.StartAcceGrade += OnStartAcceGrade, () => nitro.StartAcceGrade -= OnStartAcceGrade);
        }
    }

    public override void OnTakeOff() => _rolled = Now - _flewAt > LongestDecision ? 0 : _rolled;

    public override void OnUpdate(float dt)
    {
        if (System.IsFlying)
        {
            _flewAt = Now;
            _rolled += Vector3.Dot(Car.RB.AngularVelocity, Car.Transform.Forward) * dt * 180 / MathF.PI;
        }
    }

    /// <param name="grade">0 is a perfect landing.</param>
    private void OnStartAcceGrade(int grade)
    {
        RequestExecute(MathF.Abs(_rolled) >= FullRoll ? 3 : grade == 0 ? 2 : 1);
        _rolled = 0;
    }
}
