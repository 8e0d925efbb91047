using Tovan.Engine;

namespace QaviFramework;

/// <summary>Ends for what may be gone already.</summary>
public static class ObjectExtensions
{
    /// <summary>It goes at the end of the frame; nothing when it no longer exists.</summary>
    public static void SafeDestroySelf(this EngineObject? obj) => EngineObject.Destroy(obj);
}
