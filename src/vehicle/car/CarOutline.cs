using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>How large a car is, and whether anybody sees it. Measured from the meshes that show it.</summary>
internal sealed class CarOutline(Transform car)
{
    private const float VisibleCheckSeconds = 0.5f;

    private MeshRenderer? _main;
    private double _lastCheck;
    private bool _isVisible;

    public Bounds Bounds { get; private set; }

    public Bounds LocalBounds { get; private set; }

    /// <summary>The longest edge, metres.</summary>
    public float Size { get; private set; }

    /// <summary>The renderer that decides whether the car is seen.</summary>
    public MeshRenderer? Main
    {
        get => _main ? _main : null;
        set => _main = value;
    }

    public bool IsVisible
    {
        get
        {
            if (Clock.Time - _lastCheck > VisibleCheckSeconds)
            {
                _isVisible = Main is { IsSeen: true };
                _lastCheck = Clock.Time;
            }

            return _isVisible;
        }
    }

    public void Measure(IReadOnlyList<MeshRenderer?>? renderers, MeshRenderer? main = null)
    {
        (Bounds, LocalBounds, Size, _main) = (default, default, 0, null);
        bool isFirst = true;
        float largest = -1;
        Matrix4x4.Invert(car.LocalToWorld, out Matrix4x4 toCar);
        foreach (MeshRenderer? renderer in renderers ?? [])
        {
            if (!renderer)
            {
                continue;
            }

            // In the car's own axes: a box along the world's would grow with every turn of the car.
            Bounds box = renderer.LocalBounds.Transformed(Matrix4.FromNumerics(renderer.Transform.LocalToWorld * toCar));
            Bounds = isFirst ? box : Bounds.Union(Bounds, box);
            LocalBounds = isFirst ? renderer.LocalBounds : Bounds.Union(LocalBounds, renderer.LocalBounds);
            isFirst = false;
            if (box.Size.LengthSquared() > largest)
            {
                largest = box.Size.LengthSquared();
                _main = renderer;
            }
        }

        _main = main ? main : _main;
        Bounds = new Bounds(Bounds.Centre with { X = 0 }, Bounds.Extents);
        LocalBounds = new Bounds(LocalBounds.Centre with { X = 0 }, LocalBounds.Extents);
        Vector3 size = LocalBounds.Size;
        Size = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
    }

    public void GetCorners(List<Vector3> points)
    {
        points.Clear();
        Vector3 e = LocalBounds.Extents;
        for (int side = 1; side >= -1; side -= 2)
        {
            Add(-1, 1, side);
            Add(1, 1, side);
            Add(1, -1, side);
            Add(-1, -1, side);
        }

        void Add(int x, int y, int z) => points.Add(car.TransformPoint(LocalBounds.Centre + (e * new Vector3(x, y, z))));
    }
}
