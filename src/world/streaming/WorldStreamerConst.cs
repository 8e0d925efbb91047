namespace Tovan.WorldStreamer;

/// <summary>Names that all parts of the streaming share.</summary>
public static class WorldStreamerConst
{
    public const string ModuleName = "WorldStreamer";

    /// <summary>The object below which all streamed content stands.</summary>
    public const string RootName = "WorldStreamerRoot";
}
