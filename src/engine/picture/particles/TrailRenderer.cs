using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>A ribbon in the air behind a moving object. It stays and fades after the object stopped.</summary>
[CallbackOrder(Late = 200)]
public sealed class TrailRenderer : Component
{
    private static readonly Material s_usual = new("glow") { Blend = MaterialBlend.Glow, IsTwoSided = true, Name = "Trail" };

    private readonly Mesh _mesh = new();
    private readonly Point[] _points = new Point[MaxPoints];
    private readonly Vertex[] _vertices = new Vertex[MaxPoints * 2];
    private readonly uint[] _indices = new uint[MaxPoints * 6];
    private int _count;

    private const int MaxPoints = 128;

    /// <summary>Metres between two points at least.</summary>
    private const float Spacing = 0.1f;

    /// <summary>Seconds until a point has faded.</summary>
    public float FadeSeconds { get; set; } = 1;

    /// <summary>Metres at the object; the old end is thin.</summary>
    public float Width { get; set; } = 0.2f;

    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Off: no new points, the old ones fade.</summary>
    public bool IsEmitting { get; set; } = true;

    public Material? Material { get; set; }

    public int Count => _count;

    public Vector3 Newest => _points[_count - 1].Position;

    public double OldestSeconds => Clock.Time - _points[0].Time;

    public void Clear() => _count = 0;

    protected override void OnDisabled() => Clear();

    protected override void OnDestroyed() => DestroyNow(_mesh);

    protected override void OnLateFrame()
    {
        double now = Clock.Time;
        int faded = 0;
        while (faded < _count && now - _points[faded].Time > FadeSeconds)
        {
            faded++;
        }

        if (faded > 0 || _count == MaxPoints)
        {
            faded = Math.Max(faded, 1);
            _points.AsSpan(faded, _count - faded).CopyTo(_points);
            _count -= faded;
        }

        if (IsEmitting)
        {
            // The newest point rides along with the object until it is far enough from the one before to stay behind.
            Vector3 position = Transform.Position;
            bool isClose = _count > 1 && (Vector3.DistanceSquared(position, _points[_count - 2].Position) < Spacing * Spacing
                || now - _points[_count - 2].Time < FadeSeconds / (MaxPoints - 2));
            _count += isClose ? 0 : 1;
            _points[_count - 1] = new Point(position, now);
        }

        if (_count > 1 && Camera.Main is { } camera)
        {
            Build(camera.Transform.Position, now);
            ReadOnlySpan<Matrix4x4> here = [Matrix4x4.Identity];
            InstancedDraws.Add(_mesh, 0, Material ? Material : s_usual, here, layer: SceneObject.Layer, castsShadow: false);
        }
    }

    private void Build(Vector3 eye, double now)
    {
        for (int i = 0; i < _count; i++)
        {
            Vector3 along = _points[Math.Min(i + 1, _count - 1)].Position - _points[Math.Max(i - 1, 0)].Position;
            float young = 1 - MathEx.Clamp01((float)(now - _points[i].Time) / FadeSeconds);
            Vector3 across = Vectors.Normalise(Vector3.Cross(along, _points[i].Position - eye)) * (Width * 0.5f * young);
            uint colour = Colour.WithAlpha(Colour.A * young).ToBytes();
            _vertices[i * 2] = new Vertex { Position = _points[i].Position - across, Normal = Vector3.UnitY, Uv = new Vector2(0, young), Colour = colour };
            _vertices[(i * 2) + 1] = new Vertex { Position = _points[i].Position + across, Normal = Vector3.UnitY, Uv = new Vector2(1, young), Colour = colour };
            if (i > 0)
            {
                uint at = (uint)(i * 2);
                ReadOnlySpan<uint> quad = [at - 2, at, at + 1, at - 2, at + 1, at - 1];
                quad.CopyTo(_indices.AsSpan((i - 1) * 6));
            }
        }

        _mesh.SetGeometry(_vertices.AsSpan(0, _count * 2), _indices.AsSpan(0, (_count - 1) * 6));
    }

    private readonly record struct Point(Vector3 Position, double Time);
}
