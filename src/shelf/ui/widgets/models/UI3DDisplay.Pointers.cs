/*
 * Turns pointer input on the display into rotation and clicks. A press picks what a drag will
 * turn, a drag turns it, and a release near the press casts a ray and calls the click handlers.
 * With one model the drag angle is kept and Turn applies it; in multiple mode the ray finds the
 * registered model above the part that was hit, and that model is turned directly.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <content>Drags and clicks, and several models that turn each on its own.</content>
public sealed partial class UI3DDisplay
{
    /// <summary>Drags were tuned at this many frames a second.</summary>
    private const float FramesPerSecond = 60;

    private readonly List<SceneObject> m_AllMultipleTarget = [];
    /// <summary>
    /// From a part that was hit to the model it belongs to, so that the walk up the parents is done
    /// once for each part.
    /// </summary>
    private readonly Dictionary<SceneObject, SceneObject> m_MultipleCache = [];
    private Action<SceneObject, SceneObject?>? m_OnClickEvent;
    private Vector2 m_OnClickDownPos;
    /// <summary>
    /// AddMultipleTarget and RemoveMultipleTarget refuse to work until this is set.
    /// </summary>
    private bool m_InitMultipleData;

    /// <summary>Pixels that a click may move, on each axis.</summary>
    public Vector2 OnClickOffset { get; set; } = new(50);

    /// <summary>
    /// Turn it on before the component is created: OnCreated prepares the multiple mode only if it
    /// is set by then.
    /// </summary>
    public bool MultipleTargetMode { get; set; }

    /// <summary>Gets the part that was hit and the model that it belongs to.</summary>
    public void AddClickEvent(Action<SceneObject, SceneObject?> action) => m_OnClickEvent += action;

    public void RemoveClickEvent(Action<SceneObject, SceneObject?> action) => m_OnClickEvent -= action;

    /// <summary>What of the model lies under a window point.</summary>
    public bool Raycast(Vector2 screenPoint, out RayHit hit)
    {
        RectTransform rect = (RectTransform)Transform;
        hit = default;
        if (!ShowCamera || !rect.TryScreenToLocal(screenPoint, out Vector2 local))
        {
            return false;
        }

        // From the element to the picture that fills it, whatever size either has.
        Vector2 pixel = (local - rect.Rect.Min) / rect.Rect.Size * ShowCamera.PictureSize;
        // The middle of a 200 by 100 element whose Min is (-100, -50) is local (0, 0); that is
        // half of each side, so pixel (256, 256) of a 512 by 512 picture.
        ShowCamera.ScreenRay(pixel, out Vector3 origin, out Vector3 direction);
        // Only the bit of the display's own layer is set, so things on other layers are not hit.
        return PhysicsWorld.Raycast(origin, direction, out hit, layerMask: 1 << ShowLayer);
    }

    /// <summary>Adds a model that turns on its own.</summary>
    public void AddMultipleTarget(SceneObject obj, Camera? lookCamera, Transform? parent)
    {
        if (!ShowObject)
        {
            Log.Error("多目标 使用前 需要一个父级对象");
            return;
        }

        if (!m_InitMultipleData)
        {
            Log.Error("多目标模式 未初始化");
            return;
        }

        // Without a parent the model stays where it hangs; the local pose below then counts from
        // there.
        if (parent)
        {
            obj.Transform.SetParent(parent, keepWorldPose: false);
        }

        obj.Transform.LocalPosition = Vector3.Zero;
        obj.Transform.LocalScale = Vector3.One;
        obj.Transform.LocalRotation = lookCamera ? lookCamera.Transform.LocalRotation : Quaternion.Identity;
        if (m_ShowCameraCtrl && m_ShowCameraCtrl.ShowObject)
        {
            m_ShowCameraCtrl.SetupRenderer(obj.Transform);
        }

        m_AllMultipleTarget.Add(obj);
    }

    public void RemoveMultipleTarget(SceneObject obj)
    {
        if (!m_InitMultipleData)
        {
            Log.Error("多目标模式 未初始化");
            return;
        }

        m_AllMultipleTarget.Remove(obj);
        m_MultipleCache.Remove(obj);
    }

    public void OnDrag(PointerEvent pointer)
    {
        // A speed of zero or less switches dragging off, as does a press that hit no model in
        // multiple mode.
        if (!CanDrag || !m_DragTarge || DragSpeed <= 0)
        {
            return;
        }

        // By the way of the pointer alone: at any frame rate the same drag turns as far.
        float angle = -pointer.Delta.X * DragSpeed / FramesPerSecond;
        if (MultipleTargetMode)
        {
            // Added straight to the model, so ResetRotation, which clears only the kept angle,
            // does not undo it.
            m_DragTarge.Transform.Rotate(new Vector3(0, angle, 0), inWorld: true);
        }
        else
        {
            // The sum is kept apart from ShowRotation: 30 pixels to the right at speed 10 add -5
            // degrees.
            m_DragRotation += angle;
            Turn();
        }
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (MultipleTargetMode)
        {
            if (!Raycast(pointer.Position, out RayHit hit))
            {
                // A press beside the models must forget the last one, or the drag would go on
                // turning it.
                m_DragTarge = null;
                return;
            }

            m_DragTarge = GetMultipleTarget(hit.SceneObject);
        }

        m_OnClickDownPos = pointer.Position;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        Vector2 way = Vector2.Abs(pointer.Position - m_OnClickDownPos);
        // Each axis is measured alone: with an offset of 50, a move of (50, 50) is still a click
        // and (51, 0) is not. The ray goes through the point of release, not of the press.
        if (m_OnClickEvent is null || way.X > OnClickOffset.X || way.Y > OnClickOffset.Y || !Raycast(pointer.Position, out RayHit hit))
        {
            return;
        }

        try
        {
            // In multiple mode the second argument is null when the part belongs to no registered
            // model. An exception from a handler is logged and goes no further.
            m_OnClickEvent(hit.SceneObject, MultipleTargetMode ? GetMultipleTarget(hit.SceneObject) : ShowObject);
        }
        catch (Exception error)
        {
            Log.Exception(error, this);
        }
    }

    private void InitMultiple() => m_InitMultipleData = true;

    private SceneObject? GetMultipleTarget(SceneObject hit)
    {
        if (m_MultipleCache.TryGetValue(hit, out SceneObject? known))
        {
            return known;
        }

        // Starts at the part itself and climbs, so the nearest registered model wins. A miss is
        // not cached and is searched and logged again next time.
        for (Transform? at = hit.Transform; at is not null; at = at.Parent)
        {
            if (m_AllMultipleTarget.Contains(at.SceneObject))
            {
                return m_MultipleCache[hit] = at.SceneObject;
            }
        }

        Log.Error("没有找到这个对象 " + hit.Name);
        return null;
    }
}
