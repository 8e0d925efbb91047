using SceneToolkit;
using Tovan.Engine;

namespace Vantorra.Logic;

/// <summary>While its object is shown the main camera is off.</summary>
public sealed class DisableMainCameraWhenEnbale : Component
{
    protected override void OnEnabled() => Switch(false);

    protected override void OnDisabled() => Switch(true);

    private static void Switch(bool isOn)
    {
        if (MonoSingleton<Global>.SingletonNullable && Global.CameraSys is { mainCamera: { IsDestroyed: false } camera })
        {
            camera.Enabled = isOn;
        }
    }
}
