namespace Tovan.WorldStreamer;

public static class WorldStreamerConst
{
    public const string ModuleName = "WorldStreamer";

    /// <summary>The object below which all streamed content stands.</summary>
    public const string RootName = "WorldStreamerRoot";
}
