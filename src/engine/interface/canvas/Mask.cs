namespace Tovan.Engine.Interface;

/// <summary>Hides what its children show or catch outside its rectangle.</summary>
public sealed class Mask : Component
{
    protected override void OnEnabled()
    {
        SceneObject.UseRectTransform().Mask = this;
        Canvases.MarkPictureChanged();
    }

    protected override void OnDisabled()
    {
        SceneObject.UseRectTransform().Mask = null;
        Canvases.MarkPictureChanged();
    }
}
