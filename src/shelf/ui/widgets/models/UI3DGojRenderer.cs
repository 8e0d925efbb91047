using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Qavi;

/// <summary>Shows a thing that brings its own camera on a picture, as sharp as the picture is large.</summary>
public class UI3DGojRenderer : Component
{
    private (int Width, int Height) lastSize;
    private bool _inited;

    public SceneObject? gojPrefab { get; set; }

    protected UI3DGojRendererTexture? ui3DGojRendererTexture { get; private set; }

    /// <summary>False as long as there is nothing to show.</summary>
    public bool Init()
    {
        if (!_inited && gojPrefab)
        {
            _inited = true;
            ui3DGojRendererTexture = SceneObject.Instantiate(gojPrefab).GetComponent<UI3DGojRendererTexture>();
        }

        return _inited;
    }

    public void UpdateRenderTextureSize()
    {
        Rect rect = ((RectTransform)Transform).Rect;
        (int Width, int Height) size = (MathEx.ToInt(rect.Width), MathEx.ToInt(rect.Height));
        if (size is { Width: >= 1, Height: >= 1 } && ui3DGojRendererTexture)
        {
            ui3DGojRendererTexture.SetSize(size.Width, size.Height);
            GetComponent<RawImage>()!.Texture = ui3DGojRendererTexture.OwnRenderTexture;
            lastSize = size;
        }
    }

    /// <summary>For whoever edits layouts.</summary>
    public static bool CheckGojPrefab(SceneObject? value, out string errorMessage)
    {
        bool isFit = value && value.GetComponent<UI3DGojRendererTexture>() is not null;
        errorMessage = isFit ? "" : "必须指定有UI3DGojRendererTexture组件的预制体";
        return isFit;
    }

    protected override void OnFrame()
    {
        Rect rect = ((RectTransform)Transform).Rect;
        if (_inited && lastSize != (MathEx.ToInt(rect.Width), MathEx.ToInt(rect.Height)))
        {
            UpdateRenderTextureSize();
        }
    }

    protected override void OnDestroyed()
    {
        if (ui3DGojRendererTexture)
        {
            Destroy(ui3DGojRendererTexture.SceneObject);
        }
    }
}

/// <summary>The same for a car.</summary>
public sealed class UI3DGojRenderer_Car : UI3DGojRenderer
{
    public void ShowCar(int carId) => (ui3DGojRendererTexture as UI3DGojRendererTexture_Car)?.ShowCar(carId);
}
