namespace Tovan.Vantorra.Car;

/// <summary>What the steering worked out in the last step, for those who measure handling.</summary>
public sealed class SteeringRecord
{
    private readonly float?[] _values = new float?[Enum.GetValues<SteeringValue>().Length];

    /// <summary>Something helped the car to turn.</summary>
    public bool IsHelpAngularVelocity { get; internal set; }

    /// <summary>Absent where the steering did not come that way.</summary>
    public float? this[SteeringValue what]
    {
        get => _values[(int)what];
        internal set => _values[(int)what] = value;
    }

    /// <summary>Once a step is written down.</summary>
    public void Clear()
    {
        IsHelpAngularVelocity = false;
        Array.Clear(_values);
    }
}
