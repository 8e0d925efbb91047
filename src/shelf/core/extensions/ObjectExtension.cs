using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Chainable names and ends for everything the engine can destroy.</summary>
public static class ObjectExtension
{
    public static T Name<T>(this T self, string name) where T : EngineObject
    {
        self.Name = name;
        return self;
    }

    public static void DestroySelf(this EngineObject self) => EngineObject.Destroy(self);

    /// <summary>Only when it still exists.</summary>
    public static T DestroySelfGracefully<T>(this T self) where T : EngineObject => self.DestroySelfAfterDelay(0);

    /// <param name="self">What goes.</param>
    /// <param name="afterDelay">Seconds.</param>
    public static T DestroySelfAfterDelay<T>(this T self, float afterDelay) where T : EngineObject
    {
        EngineObject.Destroy(self, afterDelay);
        return self;
    }

    /// <summary>Only when it still exists.</summary>
    public static T DestroySelfAfterDelayGracefully<T>(this T self, float delay) where T : EngineObject => self.DestroySelfAfterDelay(delay);

    /// <summary>It survives scene loads.</summary>
    public static T DontDestroyOnLoad<T>(this T self) where T : EngineObject
    {
        EngineObject.KeepAcrossScenes(self);
        return self;
    }
}
