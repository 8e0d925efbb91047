using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Picture;

/// <summary>A soft dark patch on the ground below a car: it holds the car to the ground where the sun's shadow falls elsewhere, and stands in for that shadow where none is drawn.</summary>
[CallbackOrder(Late = 200)]
public sealed class GroundShade : Component
{
    private const int Rows = 5;
    private const int Columns = 3;

    /// <summary>Metres.</summary>
    private const float HighestOnLand = 0.05f;
    private const float HighestSeen = 2.5f;

    /// <summary>Metres of a car that throw its shadow, and how far that reaches beyond the patch.</summary>
    private const float CarHeight = 1.4f;
    private const float LongestShadow = 3;

    /// <summary>Metres in the air at which nobody looks for the shadow any more.</summary>
    private const float HighestThrown = 9;

    private static readonly int s_floors = (1 << Layers.Ground) | (1 << Layers.Building);
    private static readonly Material s_material = new("shade") { Blend = MaterialBlend.Shade, IsTwoSided = true, Name = "Shade" };
    private static readonly uint[] s_indices = Grid();

    private readonly Vertex[] _vertices = new Vertex[Rows * Columns];
    private readonly Mesh _mesh = new();
    private Material _material = s_material;
    private int _poseVersion = -1;
    private float _sun = 1;

    /// <summary>Metres across and along.</summary>
    public Vector2 Size { get; set; } = new(2.9f, 5.6f);

    public float Strength { get; set; } = 0.62f;

    /// <summary>The car's outline from above, the rear first; without one the patch is an oval.</summary>
    public Texture? Outline
    {
        get;
        set
        {
            field = value;
            _material = s_material;
            if (value)
            {
                _material = s_material.Copy();
                _material.SetTexture("uOutline", value);
                _material.SetFloat("uHasOutline", 1);
            }
        }
    }

    protected override void OnLateFrame()
    {
        ref readonly Matrix4x4 pose = ref Transform.LocalToWorld;
        if (_poseVersion != Transform.Version)
        {
            _poseVersion = Transform.Version;
            Lay(pose);
        }

        ReadOnlySpan<Matrix4x4> here = [Matrix4x4.Identity];
        InstancedDraws.Add(_mesh, 0, _material, here, layer: SceneObject.Layer, castsShadow: false);
    }

    protected override void OnDestroyed() => DestroyNow(_mesh);

    private static uint[] Grid()
    {
        List<uint> indices = [];
        for (uint row = 0; row + 1 < Rows; row++)
        {
            for (uint column = 0; column + 1 < Columns; column++)
            {
                uint at = (row * Columns) + column;
                indices.AddRange([at, at + Columns, at + Columns + 1, at, at + Columns + 1, at + 1]);
            }
        }

        return [.. indices];
    }

    private void Lay(in Matrix4x4 pose)
    {
        Vector3 forward = Vectors.Normalise(Vectors.Flat(Vector3.TransformNormal(Vector3.UnitZ, pose)));
        Vector3 right = new(forward.Z, 0, -forward.X);
        GroundRenderer? ground = GroundRenderer.Current;
        float highest = float.MinValue;
        Vector2 cast = CastShadow(ground, pose.Translation);
        Vector3 castParts = new(Vector2.Dot(cast, Vectors.OnMap(right)) / Size.X, 0, Vector2.Dot(cast, Vectors.OnMap(forward)) / Size.Y);
        Vector2 wider = cast == default ? Vector2.One : Vector2.One + (new Vector2(2 * LongestShadow) / Size);

        // In a jump the shadow runs beside the car, and tells how high it is.
        float jump = cast == default || ground is not { Land: { } below } ? 0 : Math.Clamp(pose.Translation.Y - below.SurfaceAt(pose.Translation.X, pose.Translation.Z), 0, HighestThrown);
        Vector3 middle = pose.Translation + (new Vector3(cast.X, 0, cast.Y) / CarHeight * jump);
        for (int i = 0; i < _vertices.Length; i++)
        {
            Vector2 uv = ((new Vector2(i % Columns / (Columns - 1f), i / Columns / (Rows - 1f)) - new Vector2(0.5f)) * wider) + new Vector2(0.5f);
            Vector3 at = middle + (right * ((uv.X - 0.5f) * Size.X)) + (forward * ((uv.Y - 0.5f) * Size.Y));
            if (ground is { Land: { } land })
            {
                at.Y = land.SurfaceAt(at.X, at.Z);
                highest = MathF.Max(highest, at.Y);
            }

            _vertices[i] = new Vertex { Position = at + new Vector3(0, 0.02f, 0), Normal = castParts, Uv = uv };
        }

        // In a jump the patch fades with the height. On a bridge, a ramp or a workshop's floor it lies there, not on the land below or above.
        float air = highest > float.MinValue ? pose.Translation.Y - highest : 0;
        if ((air > HighestOnLand || air < -HighestSeen) && PhysicsWorld.Raycast(pose.Translation + (Vector3.UnitY * 0.5f), -Vector3.UnitY, out RayHit floor, 0.5f + HighestSeen, s_floors) && (air < 0 || floor.Point.Y > highest + HighestOnLand))
        {
            air = pose.Translation.Y - floor.Point.Y;
            LayOn(floor);
        }

        // The dark below the car stays behind when the shadow leaves it.
        float under = Strength * (1 - MathEx.Clamp01(air / (cast == default ? HighestSeen : HighestSeen / 4)));
        uint colour = Vertex.Pack(Strength * _sun * (1 - MathEx.Clamp01(air / HighestThrown)), 1, 1, under);
        for (int i = 0; i < _vertices.Length; i++)
        {
            _vertices[i].Colour = colour;
        }

        _mesh.SetGeometry(_vertices, s_indices);
    }

    /// <summary>Metres on the map from a car's middle to the end of its shadow; none where the sun throws it.</summary>
    private Vector2 CastShadow(GroundRenderer? ground, Vector3 place)
    {
        if (Quality.Current is { HasShadows: true, ShadowSize: > 0 } || Light.Main is not { } light || !light)
        {
            return default;
        }

        // SPEED: to look for the sun over the dunes takes as long as all the rest.
        const int framesBetweenLooks = 8;
        if (ground && (Id + Clock.FrameNumber) % framesBetweenLooks == 0)
        {
            _sun = ground!.SunOn(place + Vector3.UnitY, Size.X);
        }

        Vector3 ray = light.Transform.Forward;
        Vector2 cast = Vectors.OnMap(ray) * (CarHeight / MathF.Max(-ray.Y, 0.1f));
        return cast * MathF.Min(1, LongestShadow / MathF.Max(cast.Length(), 0.01f));
    }

    private void LayOn(in RayHit floor)
    {
        for (int i = 0; i < _vertices.Length; i++)
        {
            Vector3 away = _vertices[i].Position - floor.Point;
            float rise = -((away.X * floor.Normal.X) + (away.Z * floor.Normal.Z)) / MathF.Max(floor.Normal.Y, 0.3f);
            _vertices[i].Position.Y = floor.Point.Y + rise + 0.02f;
        }
    }
}
