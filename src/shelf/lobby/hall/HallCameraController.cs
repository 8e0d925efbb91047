using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A camera that the player turns around a thing and moves closer, with a finger, two fingers or the mouse. Scenes may attach it.</summary>
public sealed class HallCameraController : Component
{
    /// <summary>Degrees for each pixel.</summary>
    public float PointerSensitivity { get; set; } = 0.25f;

    /// <summary>Metres for each notch of the wheel.</summary>
    public float WheelSensitivity { get; set; } = 1;

    /// <summary>Metres for each pixel by which two fingers move apart.</summary>
    public float PinchSensitivity { get; set; } = 0.02f;

    public bool CanTurnAside { get; set; } = true;

    public bool CanTurnUp { get; set; } = true;

    public bool CanScale { get; set; } = true;

    /// <summary>None turns the camera where it stands.</summary>
    public Transform? Target { get; set; }

    public float LowestPitch { get; set; } = -90;

    public float HighestPitch { get; set; } = 90;

    public float ShortestDistance { get; set; } = 1;

    public float LongestDistance { get; set; } = 10;

    /// <summary>Share of the way to its aim that the view makes in a second, at its start.</summary>
    public float Damper { get; set; } = 5;

    /// <summary>Pitch and yaw in degrees.</summary>
    [Transient]
    public Vector2 CurrentAngles { get; set; }

    [Transient]
    public float CurrentDistance { get; set; }

    private Vector2 _targetAngles;
    private float _targetDistance;
    private float? _spread;

    /// <param name="forceToSet">At once, not gliding there.</param>
    public void SetTargetAngle(Vector3 eulerAngles, bool forceToSet)
    {
        _targetAngles = new Vector2(eulerAngles.X, eulerAngles.Y);
        CurrentAngles = forceToSet ? _targetAngles : CurrentAngles;
    }

    /// <param name="forceToSet">At once, not gliding there.</param>
    public void SetTargetDistance(float distance, bool forceToSet)
    {
        _targetDistance = Math.Clamp(distance, ShortestDistance, LongestDistance);
        CurrentDistance = forceToSet ? _targetDistance : CurrentDistance;
    }

    protected override void OnCreated()
    {
        Vector3 angles = Transform.EulerAngles;
        CurrentAngles = _targetAngles = new Vector2(angles.X > 180 ? angles.X - 360 : angles.X, angles.Y);
        CurrentDistance = _targetDistance = Target ? Vector3.Distance(Transform.Position, Target.Position) : 0;
    }

    protected override void OnLateFrame()
    {
        if (Input.Touches is [{ Phase: TouchPhase.Moved } finger])
        {
            _targetAngles += new Vector2(-finger.Delta.Y, finger.Delta.X) * PointerSensitivity;
        }

        _targetAngles = new Vector2(CanTurnUp ? Math.Clamp(_targetAngles.X, LowestPitch, HighestPitch) : 0, CanTurnAside ? _targetAngles.Y : 0);
        if (CanScale)
        {
            SetTargetDistance(_targetDistance - (Input.Wheel * WheelSensitivity) - (Pinch() * PinchSensitivity), forceToSet: false);
        }

        float share = Math.Clamp(Clock.UnscaledDeltaTime * Damper, 0, 1);
        CurrentAngles = Vector2.Lerp(CurrentAngles, _targetAngles, share);
        CurrentDistance = float.Lerp(CurrentDistance, _targetDistance, share);
        Transform.EulerAngles = new Vector3(CurrentAngles, 0);
        if (Target)
        {
            Transform.Position = Target.Position - (Transform.Forward * CurrentDistance);
        }
    }

    /// <summary>Pixels by which two fingers have moved apart. Where they come down counts as no move.</summary>
    private float Pinch()
    {
        float? before = _spread;
        _spread = Input.Touches is [var one, var other, ..] ? Vector2.Distance(one.Position, other.Position) : null;
        return _spread - before ?? 0;
    }
}
