using Tovan.Engine;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Knows the volume that grades the whole scene. It goes with its scene, and the next one finds its own.</summary>
public sealed class VolumeMgr : MonoSingleton<VolumeMgr>, IAutoCreateSingleton
{
    /// <summary>None in a scene without one.</summary>
    [Transient]
    public Volume? global { get; set; }

    protected override void OnInit()
    {
        global = Volume.Global;
        if (!global)
        {
            Log.Warning("找不到Global Volume 是否存在时序问题");
        }
    }
}
