using Tovan.Engine.Picture;

namespace Tovan.HizCulling;

/// <summary>Puts the culling before the main camera's picture.</summary>
public sealed class HiZCull
{
    private HiZCullPass? _mHizCullPass;

    public int renderPassEvent { get; set; } = 250;

    public int renderPassEventOffset { get; set; }

    public void Create()
    {
        _mHizCullPass = new HiZCullPass(renderPassEvent + renderPassEventOffset);
        WorldRenderer.CameraStarting += AddRenderPasses;
    }

    public void AddRenderPasses(Camera camera)
    {
        if (camera.IsMain)
        {
            _mHizCullPass?.Execute(camera);
        }
    }

    public void Remove() => WorldRenderer.CameraStarting -= AddRenderPasses;
}
