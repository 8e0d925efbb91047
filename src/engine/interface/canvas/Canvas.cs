using System.Numerics;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Interface;

/// <summary>The sheet that interface elements are drawn on. At the top of a tree it covers the window; further down it only sets an order of its own.</summary>
public sealed class Canvas : Component
{
    /// <summary>The size every screen is designed for, canvas units. The spare room of other windows goes to the longer side.</summary>
    public const float DesignWidth = 2338;
    public const float DesignHeight = 1080;

    private int _order;
    private bool _hasOwnOrder;
    private CanvasSpace _space;

    /// <summary>Pixels per canvas unit.</summary>
    public static float Scale => Math.Min(Window.Width / DesignWidth, Window.Height / DesignHeight);

    /// <summary>Higher ones are in front. A nested canvas needs <see cref="HasOwnOrder"/> for it.</summary>
    public int Order
    {
        get => _order;
        set
        {
            _order = value;
            Canvases.MarkOrderChanged();
        }
    }

    /// <summary>Takes a nested canvas out of its parents' drawing order.</summary>
    public bool HasOwnOrder
    {
        get => _hasOwnOrder;
        set
        {
            _hasOwnOrder = value;
            Canvases.MarkOrderChanged();
        }
    }

    /// <summary>Whether a top canvas covers the window or stands in the world.</summary>
    public CanvasSpace Space
    {
        get => _space;
        set
        {
            _space = value;
            if (IsActiveAndEnabled && IsRoot)
            {
                // Back to the size it was given before it covered the window.
                Rect.SizeDelta = Rect.OwnSize;
                Canvases.FitToWindow(this);
            }

            Canvases.MarkOrderChanged();
        }
    }

    public RectTransform Rect => SceneObject.UseRectTransform();

    public bool IsRoot => RootOf(Rect) == this;

    /// <summary>The topmost canvas above an element, the element's own included.</summary>
    public static Canvas? RootOf(Transform element)
    {
        Canvas? found = null;
        for (Transform? at = element; at is not null; at = at.Parent)
        {
            if (at is RectTransform { OwnCanvas: { } canvas })
            {
                found = canvas;
            }
        }

        return found;
    }

    /// <summary>Shown whole whatever the masks above hide: a list that drops out of a scrolled page.</summary>
    internal bool IgnoresMasks { get; set; }

    /// <summary>The rectangles of a canvas in the world, which are painted apart from the window's.</summary>
    internal WorldSheet? Sheet { get; set; }

    /// <summary>The point of the canvas's plane under a window point (pixels, origin lower left).</summary>
    public bool TryScreenToWorld(Vector2 screenPoint, out Vector3 world)
    {
        world = default;
        if (StandsInWorld)
        {
            return WorldSheet.TryMeet(RootOf(Rect)!, screenPoint, out world);
        }

        Affine space = Canvases.SpaceOf(this);
        if (!space.TryInvert(new Vector2(screenPoint.X, Window.Height - screenPoint.Y), out Vector2 local))
        {
            return false;
        }

        world = Rect.TransformPoint(new Vector3(local, 0));
        return true;
    }

    /// <summary>Where a point of the canvas's plane shows in the window (pixels, origin lower left).</summary>
    public Vector2 WorldToScreen(Vector3 world)
    {
        if (StandsInWorld)
        {
            return Picture.Camera.Main is { } camera && camera.WorldToScreen(world) is var seen ? new Vector2(seen.X, seen.Y) : Vector2.Zero;
        }

        Vector3 local = Rect.InverseTransformPoint(world);
        Vector2 pixel = Canvases.SpaceOf(this).Apply(local.X, local.Y);
        return new Vector2(pixel.X, Window.Height - pixel.Y);
    }

    internal bool StandsInWorld => RootOf(Rect) is { Space: CanvasSpace.World };

    protected override void OnEnabled()
    {
        Rect.OwnCanvas = this;
        Canvases.Add(this);
    }

    protected override void OnDisabled()
    {
        Rect.OwnCanvas = null;
        Canvases.Remove(this);
    }
}
