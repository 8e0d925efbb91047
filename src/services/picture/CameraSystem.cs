using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Knows the one main camera, how it started, and the switches that screens and settings use on it.</summary>
public class CameraSystem : Component, ISystem, IOnInit
{
    private const int Temporal = 3;

    /// <summary>Set in the content, never searched for.</summary>
    public Camera mainCamera { get; set; } = null!;

    /// <summary>What blends the virtual cameras; set in the content.</summary>
    public Component? brain { get; set; }

    /// <summary>Size of every 3D picture as a part of the window's.</summary>
    public float renderScale => WorldRenderer.RenderScale;

    /// <summary>The layers that the main camera drew at the start.</summary>
    [Transient]
    public int defaultCullingMask { get; private set; }

    [Transient]
    public CameraClear defaultClearFlags { get; private set; }

    [Transient]
    public CameraOptions defaultUac { get; private set; } = new();

    public virtual void Dispose() => GC.SuppressFinalize(this);

    public virtual void OnInit()
    {
        foreach (Camera camera in Camera.All.ToArray())
        {
            if (camera.IsMain && camera != mainCamera)
            {
                Log.Warning("场景中存在多个Tag为MainCamera的相机，将删除" + camera.Name);
                Destroy(camera.SceneObject);
            }
        }

        defaultCullingMask = mainCamera.LayerMask;
        defaultClearFlags = mainCamera.Clear;
        defaultUac = mainCamera.Options.Copy();
    }

    /// <summary>Lets the main camera draw nothing, for screens that cover it.</summary>
    public void CullingNone()
    {
        mainCamera.LayerMask = 0;
        mainCamera.Clear = CameraClear.Nothing;
        mainCamera.Options.AntiAliasing = 0;
        mainCamera.Options.NeedsDepthTexture = false;
        mainCamera.Options.HasFeatures = false;
    }

    /// <summary>Takes <see cref="CullingNone"/> back.</summary>
    public void ResetCulling()
    {
        mainCamera.LayerMask = defaultCullingMask;
        mainCamera.Clear = defaultClearFlags;
        mainCamera.Options.AntiAliasing = defaultUac.AntiAliasing;
        mainCamera.Options.NeedsDepthTexture = defaultUac.NeedsDepthTexture;
        mainCamera.Options.HasFeatures = defaultUac.HasFeatures;
    }

    public void SetDepthTextureRequired(bool required) => mainCamera.Options.NeedsDepthTexture = required;

    /// <param name="mode">0 none, 1 fast, 2 careful, 3 over several frames.</param>
    /// <param name="quality">0 to 2.</param>
    public void SetAntiAliasing(int mode, int quality)
    {
        if (mode == Temporal && mainCamera.Overlays.Count > 0)
        {
            Log.Warning("主相机开启了叠加相机，TAA将失效");
        }

        mainCamera.Options.AntiAliasing = mode;
        mainCamera.Options.AntiAliasingQuality = quality;
    }

    /// <param name="taaQuality">0 to 4.</param>
    /// <param name="taaSharpness">0 to 1, how much is sharpened again.</param>
    public void SetTemporalAALevel(byte taaQuality, float taaSharpness) => (WorldRenderer.EdgeQuality, WorldRenderer.Sharpness) = (taaQuality, taaSharpness);

    /// <summary>0.1 to 2, for every camera that has no scale of its own.</summary>
    public void SetGlobalRenderScale(float scale) => WorldRenderer.RenderScale = Math.Clamp(scale, 0.1f, 2);

    /// <summary>Lets a camera draw over the main camera's picture.</summary>
    public void StackToMain(Camera camera)
    {
        camera.Clear = CameraClear.Depth;
        camera.Depth = Math.Max(camera.Depth, mainCamera.Depth + 1);
        if (!mainCamera.Overlays.Contains(camera))
        {
            mainCamera.Overlays.Add(camera);
        }
    }

    /// <summary>The part of the window that the main camera fills, in fractions.</summary>
    public void SetRect(Rect rect) => mainCamera.Viewport = rect;
}
