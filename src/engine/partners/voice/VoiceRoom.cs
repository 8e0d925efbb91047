namespace Tovan.Engine;

/// <summary>Stands in for the voice service: rooms can be entered and switches set, but nobody talks.</summary>
/// <remarks>Answers come in a later frame, and in the order of the calls.</remarks>
public sealed class VoiceRoom
{
    private readonly Dictionary<string, int> _volumes = [];
    private readonly HashSet<string> _muted = [];

    static VoiceRoom() => FrameLoop.Resetting += static () => Shared = new();

    private VoiceRoom()
    {
    }

    public static VoiceRoom Shared { get; private set; } = new();

    /// <summary>Goes into the log at every entry, so that a report tells which service was there.</summary>
    public static string Version => "Silent voice rooms 1";

    /// <summary>Who hears what happens in the room.</summary>
    public IVoiceListener? Listener { get; set; }

    public VoiceDevices Devices { get; } = new();

    /// <summary>Null outside a room.</summary>
    public VoiceEntry? Current { get; private set; }

    public bool IsCapturing { get; private set; }

    /// <summary>Nobody is heard.</summary>
    public bool IsMuted { get; set; }

    /// <summary>0 to 100.</summary>
    public int CaptureVolume { get; set; } = 100;

    /// <summary>0 to 100.</summary>
    public int PlaybackVolume { get; set; } = 100;

    /// <summary>How often the listener wants to know who talks how loudly. Here nobody does, so no report comes.</summary>
    public int VolumeReportMilliseconds { get; set; }

    public VoiceQuality Quality { get; set; }

    public void Enter(VoiceEntry entry) => Answer(() =>
    {
        Current = entry;
        Listener?.OnRoomEntered(1);
    }).Forget();

    /// <summary>The microphone goes off with it.</summary>
    public void Leave()
    {
        StopCapture();
        Answer(() =>
        {
            Current = null;
            _muted.Clear();
            _volumes.Clear();
            Listener?.OnRoomLeft(0);
        }).Forget();
    }

    public void StartCapture()
    {
        if (!IsCapturing && MicrophonePermission.IsGranted)
        {
            IsCapturing = true;
            Answer(() => Listener?.OnMicrophoneReady()).Forget();
        }
    }

    public void StopCapture() => IsCapturing = false;

    public void Mute(string userId, bool isMuted)
    {
        if (isMuted)
        {
            _muted.Add(userId);
        }
        else
        {
            _muted.Remove(userId);
        }
    }

    public bool IsUserMuted(string userId) => _muted.Contains(userId);

    /// <summary>0 to 100.</summary>
    public void SetVolume(string userId, int volume) => _volumes[userId] = volume;

    public int GetVolume(string userId) => _volumes.GetValueOrDefault(userId, 100);

    private static async GameTask Answer(Action answer)
    {
        await GameTask.NextFrame();
        answer();
    }
}
