using SceneToolkit;
using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>While its object is shown the main camera draws nothing: a screen covers it all.</summary>
public sealed class CullingNoneWhenEnable : Component
{
    // One such screen may open before the last one is gone: the camera draws again when none is left.
    private static int s_shown;

    static CullingNoneWhenEnable() => FrameLoop.Resetting += static () => s_shown = 0;

    private static CameraSystem? Cameras => MonoSingleton<Global>.SingletonNullable ? Global.CameraSys : null;

    protected override void OnEnabled()
    {
        if (++s_shown == 1)
        {
            Cameras?.CullingNone();
        }
    }

    protected override void OnDisabled()
    {
        if (--s_shown == 0)
        {
            Cameras?.ResetCulling();
        }
    }
}
