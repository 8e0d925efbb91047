using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Travels a way and parks at its end.</summary>
public sealed class NormalAICarControl : RouteAIControl
{
    /// <summary>Metres before the end from which he only rolls.</summary>
    private const float Arrival = 30;

    private const float ArrivalKmh = 10;

    public enum ECarBehaviourState
    {
        Park = 0,
        Drive = 1,
        Reverse = 2,
    }

    public ECarBehaviourState DriveState => IsParked ? ECarBehaviourState.Park : IsReversing ? ECarBehaviourState.Reverse : ECarBehaviourState.Drive;

    /// <param name="forceStart">Begins at the first point, also when the car stands farther on.</param>
    public void SetDrivePath(IReadOnlyList<Vector3> path, bool forceStart = false)
    {
        if (TrySetPath(path, forceStart))
        {
            SetOff();
        }
    }

    protected override void Drive()
    {
        float left = Path!.Length - ProgressDistance;
        float rolling = ArrivalKmh / CarMotion.KPHMult;

        // Slows down gently towards the last metres.
        float arriving = MathF.Sqrt((rolling * rolling) + (2 * 4 * MathF.Max(left - Arrival, 0)));
        DriveAlong(MathF.Min(SafeSpeed(BaseAIConfig.MaxSpeedKmh), arriving), aside: 0);
    }
}
