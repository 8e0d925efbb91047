using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Interface;

/// <summary>A canvas that stands in the world: signs at the road, names over cars. Hills and cars hide it.</summary>
internal sealed class WorldSheet(Canvas canvas)
{
    private const float Endless = 1e7f;

    private readonly QuadList _quads = new();
    private float _density;
    private int _paintedVersion = -1;

    /// <summary>Square metres from the camera that draws now.</summary>
    public float Distance { get; set; }

    /// <summary>From the canvas's units to pixels of its own.</summary>
    public static PaintState State(float density) => new()
    {
        Space = new Affine { X = new Vector2(density, 0), Y = new Vector2(0, -density), IsPlain = true },
        Alpha = 1,
        ClipLeft = -Endless,
        ClipTop = -Endless,
        ClipRight = Endless,
        ClipBottom = Endless,
    };

    /// <summary>Where the sight through a window point meets the canvas's plane.</summary>
    public static bool TryMeet(Canvas canvas, Vector2 screenPoint, out Vector3 world)
    {
        world = default;
        if (Camera.Main is not { } camera)
        {
            return false;
        }

        camera.ScreenRay(screenPoint, out Vector3 origin, out Vector3 direction);
        Vector3 normal = canvas.Transform.Forward;
        float slope = Vector3.Dot(direction, normal);
        float distance = Vector3.Dot(canvas.Transform.Position - origin, normal) / slope;
        world = origin + (direction * distance);
        return Math.Abs(slope) > 1e-5f && distance > 0;
    }

    public void Draw(Camera camera, int version, bool asLight)
    {
        float density = ChooseDensity(camera);
        if (density <= 0)
        {
            return;
        }

        if (_paintedVersion != version || _density != density)
        {
            (_paintedVersion, _density) = (version, density);
            _quads.Clear();
            Painter.Paint(canvas.Rect, State(density), _quads, isTop: true);
        }

        if (_quads.Count > 0)
        {
            Matrix4x4 place = Matrix4x4.CreateScale(1 / density, -1 / density, 1) * canvas.Rect.LocalToWorld * camera.ViewProjection;
            QuadRenderer.Draw(_quads, place, isInWorld: true, asLight);
        }
    }

    /// <summary>Letters are drawn as large as they are seen or a little larger, for stretched ones blur; in steps, so that coming nearer does not draw them anew each frame. 0 when it is behind the camera.</summary>
    private float ChooseDensity(Camera camera)
    {
        Vector3 middle = canvas.Transform.Position;
        Vector3 seen = camera.WorldToScreen(middle);
        if (seen.Z <= 0)
        {
            return 0;
        }

        Vector3 beside = camera.WorldToScreen(middle + (camera.Transform.Right * canvas.Transform.LossyScale.X));
        float pixels = Math.Clamp(Vector2.Distance(new Vector2(seen.X, seen.Y), new Vector2(beside.X, beside.Y)), 1 / 8f, 4);
        return MathF.Pow(2, MathF.Ceiling(MathF.Log2(pixels) * 2) / 2);
    }
}
