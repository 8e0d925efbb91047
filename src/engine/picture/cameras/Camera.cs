using System.Numerics;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>An eye in the scene: what it sees, and where that is drawn.</summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> s_all = [];

    /// <summary>The cameras that are switched on, those with a lower depth first.</summary>
    public static IReadOnlyList<Camera> All => s_all;

    /// <summary>The first camera that is on and tagged "MainCamera"; none while there is no such camera.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (Camera camera in s_all)
            {
                if (camera.IsMain)
                {
                    return camera;
                }
            }

            return null;
        }
    }

    /// <summary>A bit for each layer that it draws.</summary>
    public int LayerMask { get; set; } = -1;

    public CameraClear Clear { get; set; } = CameraClear.Sky;

    public Colour Background { get; set; } = new(0.10f, 0.12f, 0.15f);

    /// <summary>The part of the whole picture that it fills: 0 to 1 from the lower left.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Metres.</summary>
    public float Near { get; set; } = 0.15f;

    /// <summary>Metres.</summary>
    public float Far { get; set; } = 12_000;

    /// <summary>What it shows must not be hidden: things that stand before it open, except floors and the layer that cars have.</summary>
    public Subject? Subject { get; set; }

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees, in metres.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>Cameras draw in this order, lower ones first.</summary>
    public float Depth { get; set; }

    /// <summary>Where the picture goes; the window when there is none.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Overrides the render scale of all; 0 leaves it.</summary>
    public float RenderScale { get; set; }

    public CameraOptions Options { get; set; } = new();

    /// <summary>Cameras that draw over this one's picture. A camera stands in the list once.</summary>
    [Transient]
    public List<Camera> Overlays { get; } = [];

    public bool IsMain => SceneObject.Tag == "MainCamera";

    /// <summary>Pixels of the full picture, whatever the render scale.</summary>
    public Vector2 PictureSize => Target ? new Vector2(Target.Width, Target.Height) : new Vector2(Window.Width, Window.Height);

    public Vector2 PixelSize => PictureSize * Viewport.Size;

    public float Aspect => PixelSize.Y > 0 ? PixelSize.X / PixelSize.Y : 1;

    public Matrix4x4 View => Projections.View(Transform.Position, Transform.Rotation);

    public Matrix4x4 Projection => IsOrthographic
        ? Projections.Orthographic(OrthographicSize, Aspect, Near, Far)
        : Projections.Perspective(FieldOfView, Aspect, Near, Far);

    /// <summary>Depth from -1 to 1.</summary>
    public Matrix4x4 ViewProjection => View * Projection;

    /// <summary>Six planes, computed afresh on each call, so that callers may change the camera, ask and change it back.</summary>
    public Frustum Frustum => Frustum.FromViewProjection(ViewProjection);

    /// <summary>Pixels from the lower left; z is the distance along the view in metres, negative behind the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        Vector3 part = WorldToViewport(point);
        Vector2 size = PixelSize;
        Vector2 corner = Viewport.Min * PictureSize;
        return new Vector3(corner.X + (part.X * size.X), corner.Y + (part.Y * size.Y), part.Z);
    }

    /// <summary>0 to 1 from the lower left of the camera's own picture; z as in <see cref="WorldToScreen"/>.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        Vector4 clip = Vector4.Transform(new Vector4(point, 1), ViewProjection);
        float depth = Vector3.Dot(point - Transform.Position, Transform.Forward);
        float w = IsOrthographic ? 1 : MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3((clip.X / w * 0.5f) + 0.5f, (clip.Y / w * 0.5f) + 0.5f, depth);
    }

    /// <summary>The point at a distance z along the view behind a part of the picture.</summary>
    public Vector3 ViewportToWorld(Vector3 point)
    {
        float halfHeight = IsOrthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * point.Z;
        Vector3 local = new(((point.X * 2) - 1) * halfHeight * Aspect, ((point.Y * 2) - 1) * halfHeight, point.Z);
        return Transform.Position + Vector3.Transform(local, Transform.Rotation);
    }

    public Vector3 ScreenToWorld(Vector3 pixel) => ViewportToWorld(ScreenToViewport(pixel));

    public Vector3 ScreenToViewport(Vector3 pixel)
    {
        Vector2 size = PixelSize;
        Vector2 corner = Viewport.Min * PictureSize;
        return new Vector3((pixel.X - corner.X) / size.X, (pixel.Y - corner.Y) / size.Y, pixel.Z);
    }

    /// <summary>The ray that a pixel stands for, from the near plane on; the direction has length 1.</summary>
    public void ScreenRay(Vector2 pixel, out Vector3 origin, out Vector3 direction)
    {
        origin = ScreenToWorld(new Vector3(pixel, Near));
        direction = IsOrthographic ? Transform.Forward : Vector3.Normalize(ScreenToWorld(new Vector3(pixel, Near + 1)) - origin);
    }

    /// <summary>The rectangle of pixels around a box in the world. False when the box is behind the camera.</summary>
    public bool TryGetScreenRect(in Bounds box, out Rect rect)
    {
        Vector3 low = box.Min;
        Vector3 high = box.Max;
        Vector2 least = new(float.MaxValue);
        Vector2 most = new(float.MinValue);
        bool isInFront = false;
        for (int i = 0; i < 8; i++)
        {
            Vector3 corner = new((i & 1) == 0 ? low.X : high.X, (i & 2) == 0 ? low.Y : high.Y, (i & 4) == 0 ? low.Z : high.Z);
            Vector3 pixel = WorldToScreen(corner);
            if (pixel.Z > 0)
            {
                isInFront = true;
                least = Vector2.Min(least, new Vector2(pixel.X, pixel.Y));
                most = Vector2.Max(most, new Vector2(pixel.X, pixel.Y));
            }
        }

        rect = isInFront ? Rect.FromMinMax(least, most) : default;
        return isInFront;
    }

    protected override void OnEnabled()
    {
        WorldRenderer.Install();
        s_all.Add(this);
    }

    protected override void OnDisabled() => s_all.Remove(this);

    /// <summary>Depths may change at any time, so the order is made anew for each frame; insertion sort keeps equal ones as they came.</summary>
    internal static void Sort()
    {
        for (int i = 1; i < s_all.Count; i++)
        {
            Camera camera = s_all[i];
            int at = i;
            while (at > 0 && s_all[at - 1].Depth > camera.Depth)
            {
                s_all[at] = s_all[at - 1];
                at--;
            }

            s_all[at] = camera;
        }
    }
}
