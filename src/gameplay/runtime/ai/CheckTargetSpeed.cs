using Tovan.Engine.Behaviour;

namespace Tovan.Vantorra.GamePlay.AI;

public sealed class CheckTargetSpeed : ConditionTask
{
    private const float Kmh = 3.6f;

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    public Parameter<float> speedKmh { get; set; } = new();

    public Comparison compareMethod { get; set; }

    protected override bool Check() =>
        Drivers.Find(curTargetPlayer.Value)?.Car() is { } car && compareMethod.Holds(car.Velocity.Length() * Kmh, speedKmh.Value);
}
