using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Qavi;

/// <summary>On a thing that brings its own camera: holds what that camera sees.</summary>
public class UI3DGojRendererTexture : Component
{
    private RenderTexture? _renderTexture;

    public Camera? Camera { get; set; }

    public RenderTexture? OwnRenderTexture => _renderTexture;

    public static implicit operator RenderTexture?(UI3DGojRendererTexture texture) => texture._renderTexture;

    public void SetSize(int width, int height)
    {
        DestroyCurRenderTexture();
        _renderTexture = new RenderTexture(width, height) { Name = Name };
        if (Camera)
        {
            Camera.Target = _renderTexture;
        }
    }

    public void DestroyCurRenderTexture()
    {
        if (Camera)
        {
            Camera.Target = null;
        }

        DestroyNow(_renderTexture);
        _renderTexture = null;
    }

    protected override void OnDestroyed() => DestroyCurRenderTexture();
}

/// <summary>The same for a car.</summary>
public sealed class UI3DGojRendererTexture_Car : UI3DGojRendererTexture
{
    public Transform? carViewRoot { get; set; }

    public void ShowCar(int carId)
    {
        ClearCarView();
        CreateCarView(carId);
    }

    public void ClearCarView()
    {
        while (carViewRoot && carViewRoot.ChildCount > 0)
        {
            DestroyNow(carViewRoot.GetChild(0).SceneObject);
        }
    }

    /// <summary>The screen that shows cars puts its own below <see cref="carViewRoot"/>.</summary>
    public void CreateCarView(int carId)
    {
    }
}
