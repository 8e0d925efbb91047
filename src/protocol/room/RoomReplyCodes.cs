namespace Tovan.Protocol;

/// <summary>Why the room service turns a joining player away, as far as players are told.</summary>
public static class RoomReplyCodes
{
    public const int Full = 1001;

    /// <summary>The team that recruited is no longer there to join.</summary>
    public const int TeamNotValid = 1002;
}
