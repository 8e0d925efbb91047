namespace Tovan.Engine;

/// <summary>Stands in for the voice service: rooms can be entered and switches set, but nobody talks.</summary>
public static class VoiceRoom
{
    private static bool s_isCapturing;
    private static bool s_isMuted;

    /// <summary>Answers come in a later frame: 1 for entered.</summary>
    public static event Action<int>? Entered;

    /// <summary>0 for left by wish.</summary>
    public static event Action<int>? Left;

    /// <summary>Icons follow these events only, so every setter raises its own, also for an equal value.</summary>
    public static event Action<bool>? CapturingChanged;

    public static event Action<bool>? MutedChanged;

    /// <summary>Empty outside a room.</summary>
    public static string RoomId { get; private set; } = "";

    public static bool HasMicrophonePermission => true;

    public static bool IsCapturing
    {
        get => s_isCapturing;
        set
        {
            s_isCapturing = value;
            CapturingChanged?.Invoke(value);
        }
    }

    public static bool IsMuted
    {
        get => s_isMuted;
        set
        {
            s_isMuted = value;
            MutedChanged?.Invoke(value);
        }
    }

    /// <summary>0 to 100.</summary>
    public static int CaptureVolume { get; set; } = 100;

    public static int PlaybackVolume { get; set; } = 100;

    public static void Enter(string roomId) => Answer(() =>
    {
        RoomId = roomId;
        Entered?.Invoke(1);
    }).Forget();

    public static void Leave() => Answer(() =>
    {
        RoomId = "";
        Left?.Invoke(0);
    }).Forget();

    private static async GameTask Answer(Action answer)
    {
        await GameTask.NextFrame();
        answer();
    }
}
