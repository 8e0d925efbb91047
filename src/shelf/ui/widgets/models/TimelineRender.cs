/*
 * Renders a separate scene into a texture and puts it on the RawImage of the same element.
 * SetTimelineObject takes a scene over, places it under a root shared by all such components and
 * points its camera at a new texture; OnStarted does so with the prefab if no scene was given
 * before. Release destroys scene and texture, on replacement and at the end.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Qavi;

/// <summary>Plays a scene of its own far away from everything and shows its camera's picture.</summary>
public sealed class TimelineRender : Component
{
    /// <summary>Metres between two scenes, on both axes.</summary>
    private const float Distance = -1000;

    /// <summary>
    /// Shared by all instances, made at first need and again if it was destroyed.
    /// </summary>
    private static SceneObject? _GojRoot;

    private SceneObject? _timelineObj;
    private RenderTexture? _renderTexture;
    /// <summary>
    /// Set once a scene was accepted, so that OnStarted does not replace it with the prefab.
    /// </summary>
    private bool _created;

    public SceneObject? TimelinePrefab { get; set; }

    /// <summary>Each scene has a place of its own, by its order.</summary>
    public bool AutoSetPos { get; set; } = true;

    public int order { get; set; }

    public bool AutoSetNativeSize { get; set; } = true;

    /// <summary>Holds the scenes of all.</summary>
    public static Transform GetTimelineRoot()
    {
        if (!_GojRoot)
        {
            _GojRoot = new SceneObject("TimelineRoot");
            _GojRoot.Transform.Position = new Vector3(-10_000, -10_000, 0);
            KeepAcrossScenes(_GojRoot);
        }

        return _GojRoot.Transform;
    }

    public void SetTimelineObject(SceneObject timelineObj, bool is_autoSetPos)
    {
        if (timelineObj.GetComponentInChildren<Camera>() is not { } camera)
        {
            Log.Error("timelineObj have not Camera");
            _timelineObj = null;
            return;
        }

        // Must come before the new scene is stored, because Release destroys whatever _timelineObj
        // holds.
        Release();
        _created = true;
        _timelineObj = timelineObj;
        timelineObj.Transform.SetParent(GetTimelineRoot());
        AutoSetPos = is_autoSetPos;
        // Needs the parent, the scene and AutoSetPos set above, since it writes a position local
        // to the root.
        Place();
        camera.Clear = CameraClear.Colour;
        camera.Background = Colour.Black;
        // Sized by the window at this moment; the lower bound keeps a valid texture when the
        // window reports zero.
        _renderTexture = new RenderTexture(Math.Max(1, Window.Width), Math.Max(1, Window.Height));
        camera.Target = _renderTexture;
        if (GetComponent<RawImage>() is { } image)
        {
            image.Texture = _renderTexture;
            if (AutoSetNativeSize)
            {
                image.SetNativeSize();
            }
        }
    }

    public void SetTimelineOrder(int order)
    {
        this.order = order;
        Place();
    }

    protected override void OnStarted()
    {
        if (!_created && TimelinePrefab)
        {
            SetTimelineObject(SceneObject.Instantiate(TimelinePrefab, GetTimelineRoot()), is_autoSetPos: true);
        }
    }

    protected override void OnDestroyed() => Release();

    private void Place()
    {
        if (AutoSetPos && _timelineObj)
        {
            // Order 3 gives -3000 on X and Y below the root, which itself stands at -10000, so the
            // scene lies at -13000. Two scenes with the same order share one place.
            _timelineObj.Transform.LocalPosition = new Vector3(order * Distance, order * Distance, 0);
        }
    }

    private void Release()
    {
        if (_timelineObj)
        {
            _timelineObj.SetActive(false);
            Destroy(_timelineObj);
        }

        DestroyNow(_renderTexture);
        _renderTexture = null;
    }
}
