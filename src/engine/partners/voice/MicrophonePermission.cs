namespace Tovan.Engine;

/// <summary>Whether the system lets the game hear the microphone. A desktop does so unasked; tests refuse.</summary>
public static class MicrophonePermission
{
    static MicrophonePermission() => FrameLoop.Resetting += static () => IsGranted = IsGrantedWhenAsked = true;

    public static bool IsGranted { get; set; } = true;

    /// <summary>What the player will say.</summary>
    public static bool IsGrantedWhenAsked { get; set; } = true;

    /// <summary>The answer comes in a later frame.</summary>
    public static async GameTask<bool> Request()
    {
        await GameTask.NextFrame();
        return IsGranted = IsGrantedWhenAsked;
    }
}
