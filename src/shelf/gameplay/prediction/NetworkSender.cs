using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Decides on the owner of a body when its motion is sent: at even intervals, but not while the others can guess it from what they have.</summary>
public sealed class NetworkSender : Component
{
    private const float CircleThreshold = 15;

    private float _nextSendTime = float.MinValue;
    private double _sharedTime;
    private BodyMotion _shared;

    public VelocityProvider? VelocityProvider { get; set; }

    public PredictingSync? PlayerNetworkTransform { get; set; }

    /// <summary>Leaves out what can be guessed.</summary>
    public bool DynamicSendRate { get; set; } = true;

    /// <summary>Seconds.</summary>
    public float SendInterval { get; set; } = 0.125f;

    /// <summary>Seconds that may be left out.</summary>
    public float MaxSendInterval { get; set; } = 4;

    // From these errors on a guess is too bad: degrees, degrees, m/s and metres.
    public float RotationThreshold { get; set; } = 5;

    public float VelocityDirectionThreshold { get; set; } = 3;

    public float VelocityMagnitudeThreshold { get; set; } = 1;

    public float PositionThreshold { get; set; } = 1;

    /// <summary>A late send starts the beat anew: none are caught up on.</summary>
    public static float NextSend(float lastSendTime, float time, float sendInterval)
    {
        float next = lastSendTime + sendInterval;
        return next < time + (sendInterval * 0.5f) ? time + sendInterval : next;
    }

    /// <summary>The newest motion becomes the one that is shared.</summary>
    public void UpdateSerializableData()
    {
        _sharedTime = GetLatestSnapShot(out _shared);
        PlayerNetworkTransform!.ShareMovement(_sharedTime + NetworkTime.Instance.GetGameTimeOffset(), _shared);
    }

    public double GetLatestSnapShot(out BodyMotion motion)
    {
        double time = VelocityProvider!.GetLatestSnapShot(out Vector3 position, out Vector3 velocity, out _, out Quaternion rotation, out Vector3 angularVelocity, out float circle);
        motion = new BodyMotion(position, velocity, VelocityProvider.AccelerationAvg3, rotation, angularVelocity, circle);
        return time;
    }

    public bool IsUpdateRequired()
    {
        double elapsed = GetLatestSnapShot(out BodyMotion now) - _sharedTime;
        BodyMotion guess = _shared.Predict(CircleThreshold, (float)elapsed);

        // A guess that is no number is a bad one.
        return elapsed <= 0 || !(Vector3.Distance(guess.Position, now.Position) < PositionThreshold
            && Rotations.Angle(now.Rotation, guess.Rotation) < RotationThreshold
            && Vectors.Angle(guess.Velocity, now.Velocity) < VelocityDirectionThreshold
            && Vector3.Distance(guess.Velocity, now.Velocity) < VelocityMagnitudeThreshold);
    }

    public bool CanSkipUpdate(float time) =>
        time < _nextSendTime || (DynamicSendRate && time - _nextSendTime < MaxSendInterval && !IsUpdateRequired());

    protected override void OnStarted() => _nextSendTime = (float)Clock.TimeSinceSceneLoad;

    protected override void OnLateFrame()
    {
        float time = (float)Clock.TimeSinceSceneLoad;
        if (VelocityProvider && PlayerNetworkTransform && !CanSkipUpdate(time))
        {
            _nextSendTime = NextSend(_nextSendTime, time, SendInterval);
            PlayerNetworkTransform.RequestSend();
        }
    }
}
