namespace Tovan.Vantorra.Car;

/// <summary>What the steering worked out in the last step, for those who measure handling.</summary>
public sealed class SteeringRecord
{
    /// <summary>Degrees that the drift help steers by itself.</summary>
    public float HelpAngle { get; private set; }

    public float TargetSteerAngle { get; private set; }

    /// <summary>Degrees a second.</summary>
    public float ChangeSpeed { get; private set; }

    public float SteerAngleBefore { get; private set; }

    public float SteerAngle { get; private set; }

    /// <summary>rad/s; absent when nothing helped the car to turn.</summary>
    public (float Before, float After)? YawRate { get; private set; }

    public void Clear() => YawRate = null;

    internal void Take(float help, float target, float rate, float before, float after) =>
        (HelpAngle, TargetSteerAngle, ChangeSpeed, SteerAngleBefore, SteerAngle) = (help, target, rate, before, after);

    internal void TakeYaw(float before, float after) => YawRate = (before, after);
}
