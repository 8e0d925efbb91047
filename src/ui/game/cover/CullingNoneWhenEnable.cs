using SceneToolkit;
using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>While its object is shown the main camera draws nothing: a screen covers it all.</summary>
public sealed class CullingNoneWhenEnable : Component
{
    protected override void OnEnabled() => Global.CameraSys?.CullingNone();

    protected override void OnDisabled()
    {
        if (MonoSingleton<Global>.SingletonNullable)
        {
            Global.CameraSys?.ResetCulling();
        }
    }
}
