using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Repeats the motion of one body elsewhere: its owner sends states, observers guess what happens between them.</summary>
/// <remarks>Whoever carries the states calls <see cref="OnPreSerialization"/> before he reads what is synced, and <see cref="OnDeserialization"/> after he has written it. All times are network times.</remarks>
public abstract class SyncBehaviour : Component
{
    /// <summary>This one sends; the others predict.</summary>
    public bool IsOwner { get; set; }

    /// <summary>Seconds by which the shown body is behind the present.</summary>
    public float PredictionReduction { get; set; }

    /// <summary>Shows the markers below, for whoever wants to see how good the guesses are.</summary>
    public bool ShowDebugTrails { get; set; } = true;

    /// <summary>Stands where the body was said to be.</summary>
    public SceneObject? DebugTrailReceived { get; set; }

    /// <summary>Goes with the body as it is shown.</summary>
    public SceneObject? DebugTrailSmoothPrediction { get; set; }

    /// <summary>Stands where the newest state alone would have the body.</summary>
    public SceneObject? DebugTrailRawPrediction { get; set; }

    /// <summary>When the state on the wire was sent.</summary>
    public double SyncedSendTime { get; set; }

    /// <summary>When the state that counts here was sent.</summary>
    public double WorkingSendTime { get; protected set; }

    public double ReceiveTime { get; private set; }

    /// <summary>Age of the newest state when it came.</summary>
    public double Latency { get; private set; }

    /// <summary>Asks for a state to be sent now.</summary>
    public Action? OnRequestSend { get; set; }

    protected static NetworkTime NetworkTime => NetworkTime.Instance;

    public void RequestSend() => OnRequestSend?.Invoke();

    public double GetAge() => NetworkTime.TimeAsDouble - WorkingSendTime;

    public double GetElapsed() => GetAge() - PredictionReduction;

    /// <summary>On the owner.</summary>
    public virtual void OnPreSerialization() => CreateNetworkStateFromWorkingState();

    /// <summary>On an observer. A state that is not newer than the last changes nothing.</summary>
    public virtual void OnDeserialization()
    {
        if (SyncedSendTime <= WorkingSendTime)
        {
            Log.Warning($"Received outdated {nameof(SyncedSendTime)}: {SyncedSendTime:F6} <=  {WorkingSendTime:F6}");
            return;
        }

        CreateWorkingCopyOfNetworkState();
        RecordSnapshot(WorkingSendTime, PredictionReduction * 3);
        Latency = GetAge();
        PredictMovement(GetElapsed());
    }

    /// <summary>Keeps a received place for <paramref name="maxAge"/> seconds.</summary>
    protected abstract void RecordSnapshot(double sendTime, double maxAge);

    /// <param name="elapsed">Seconds since the state was sent.</param>
    protected abstract void PredictMovement(double elapsed);

    protected virtual void CreateWorkingCopyOfNetworkState()
    {
        ReceiveTime = NetworkTime.TimeAsDouble;
        WorkingSendTime = SyncedSendTime;
    }

    protected virtual void CreateNetworkStateFromWorkingState() => SyncedSendTime = WorkingSendTime;
}
