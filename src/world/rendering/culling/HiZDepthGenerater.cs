using Tovan.Engine.Picture;

namespace Tovan.HizCulling;

/// <summary>Puts the reading of depth behind the main camera's picture.</summary>
public sealed class HiZDepthGenerater
{
    private HiZDepthGeneratePass? m_hizCullTestPass;

    public int renderPassEvent { get; set; } = 550;

    public int renderPassEventOffset { get; set; }

    public void Create()
    {
        m_hizCullTestPass = new HiZDepthGeneratePass(renderPassEvent + renderPassEventOffset);
        WorldRenderer.CameraEnded += AddRenderPasses;
    }

    public void AddRenderPasses(Camera camera)
    {
        if (camera.IsMain)
        {
            m_hizCullTestPass?.Execute(camera);
        }
    }

    public void Remove() => WorldRenderer.CameraEnded -= AddRenderPasses;
}
