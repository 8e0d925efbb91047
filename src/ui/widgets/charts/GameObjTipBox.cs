/*
 * Lays an image around the meshes of a target object. OnLateFrame joins the bounds of the target's
 * mesh renderers, lets the main camera turn them into a screen rectangle, and places and sizes its
 * own transform by that. If any step has no result, the frame shrinks to nothing until a later
 * call succeeds.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Qavi;

/// <summary>A frame around a thing of the world, wherever the camera sees it.</summary>
public class GameObjTipBox : Image
{
    private SceneObject? _targetGobj;

    /// <summary>Pixels, added on each side.</summary>
    public Vector2 Padding { get; set; } = new(20);

    public override bool CatchesHits
    {
        get => false;
        set { }
    }

    public void SetTarget(SceneObject? gobj) => _targetGobj = gobj;

    protected override void OnLateFrame()
    {
        RectTransform rect = (RectTransform)Transform;
        // The order matters: TryGetBounds uses the target unchecked, and each later step needs the
        // result of an earlier one.
        if (!_targetGobj || rect.Parent is not RectTransform parent || Camera.Main is not { } camera || !TryGetBounds(out Bounds bounds)
            || !camera.TryGetScreenRect(bounds, out Rect seen) || !parent.TryScreenToLocal(seen.Centre, out Vector2 place))
        {
            rect.SizeDelta = Vector2.Zero;
            return;
        }

        // Anchors on the parent's pivot let the local point serve directly as the anchored
        // position.
        rect.AnchorMin = rect.AnchorMax = parent.Pivot;
        rect.Pivot = new Vector2(0.5f);
        rect.AnchoredPosition = place;
        // From pixels to canvas units: 100 wide with padding 20 at scale 2 gives 70.
        rect.SizeDelta = (seen.Size + (Padding * 2)) / Canvas.Scale;
    }

    private bool TryGetBounds(out Bounds bounds)
    {
        bounds = default;
        bool isFound = false;
        List<MeshRenderer> renderers = QaviFramework.ListPool<MeshRenderer>.Get();
        _targetGobj!.GetComponentsInChildren(renderers);
        foreach (MeshRenderer renderer in renderers)
        {
            // The first box is taken alone, since a union with the default one would stretch the
            // frame to the world's origin.
            bounds = isFound ? Bounds.Union(bounds, renderer.Bounds) : renderer.Bounds;
            isFound = true;
        }

        QaviFramework.ListPool<MeshRenderer>.Put(renderers);
        return isFound;
    }
}
