using Tovan.Engine;

namespace QaviFramework;

/// <summary>Whether the game runs, for those who must not act while it is on its way out.</summary>
public static class UIOperationHelper
{
    public static bool IsPlaying() => App.IsPlaying && !SingletonMgr.IsQuitting;

    /// <summary>True while it does NOT run.</summary>
    public static bool RunTimeCheckIsPlaying(bool log = true)
    {
        if (!IsPlaying())
        {
            return true;
        }

        if (log)
        {
            Log.Error("当前正在运行时 请不要在运行时使用");
        }

        return false;
    }
}
