/*
 * Lets the camera of a timeline draw into a texture as large as the window and shows that texture
 * in a picture of the interface. SetTimelineObj takes camera and timeline, replaces the texture
 * and joins both ends through SetRenderTexture. On destruction both ends are let go before the
 * texture is released.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>Brings what the camera of a timeline sees into a picture of the interface.</summary>
public sealed class TimelinePlayerController : Component
{
    private Camera? _timelineCamera;
    private RawImage? _rawImage;
    private RenderTexture? _renderTexture;

    [Transient]
    public Timeline? OwnPlayableDirector { get; set; }

    [Transient]
    public Camera? OwnTimelineCamera
    {
        get => _timelineCamera;
        set
        {
            // The former camera lets go of the texture, or it would go on drawing into it. The new
            // one gets its target only in SetRenderTexture.
            _timelineCamera.OrNone()?.Target = null;
            _timelineCamera = value;
        }
    }

    [Transient]
    public RawImage? OwnRawImage
    {
        get => _rawImage;
        set
        {
            // The new picture stays without a texture until SetRenderTexture runs, so set it
            // before SetTimelineObj or call SetRenderTexture afterwards.
            _rawImage.OrNone()?.Texture = null;
            _rawImage = value;
        }
    }

    public void SetTimelineObj(SceneObject timelineObj, Camera? camera)
    {
        if (camera is null)
        {
            Core.Log.Warning("没有设置TimelineCamera");
        }

        OwnTimelineCamera = camera;
        OwnPlayableDirector = timelineObj.GetComponentInChildren<Timeline>(includeInactive: true);
        // The old texture goes before the field is overwritten; afterwards nothing here could
        // reach it to destroy it.
        Release();
        _renderTexture = new RenderTexture(Window.Width, Window.Height);
        SetRenderTexture();
    }

    public void SetRenderTexture()
    {
        if (_renderTexture is null)
        {
            Core.Log.Error("RenderTexture is null");
            return;
        }

        _timelineCamera.OrNone()?.Target = _renderTexture;
        _rawImage.OrNone()?.Texture = _renderTexture;
    }

    protected override void OnDestroyed()
    {
        (OwnTimelineCamera, OwnRawImage, OwnPlayableDirector) = (null, null, null);
        Release();
    }

    private void Release()
    {
        Destroy(_renderTexture);
        _renderTexture = null;
    }
}
