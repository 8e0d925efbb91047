using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Minimap;

/// <summary>Which part of the world a map shows, seen from straight above. Nothing is rendered for it.</summary>
[CallbackOrder(Late = 60)]
public sealed class MinimapCamera : Component
{
    /// <summary>Half of what a lens of 60 degrees sees from a distance of 1.</summary>
    private const float HalfView = 0.57735f;

    private float _distance;

    public MapKind Map { get; set; }

    /// <summary>Stays in the middle; without one the parent object does.</summary>
    public Transform? Followed { get; set; }

    /// <summary>Metres above the followed object to begin with.</summary>
    public float StartDistance { get; set; } = 500;

    /// <summary>Metres above the followed object now.</summary>
    [Transient]
    public float Distance
    {
        get => _distance > 0 ? _distance : StartDistance;
        set => _distance = value;
    }

    /// <summary>The map turns with what it follows, whatever that is; else north is up.</summary>
    [Transient]
    public bool IsTurning { get; set; }

    /// <summary>Of the big map: half the side of the square that it shows, in metres.</summary>
    public float FieldOfView { get; set; } = 5000;

    /// <summary>What it follows: the given object, else the parent.</summary>
    public Transform? Target => Followed ? Followed : Transform.Parent;

    /// <summary>The place in the middle of the map.</summary>
    public Vector3 Centre => Map == MapKind.Big || Target is not { } target ? default : target.Position;

    /// <summary>Metres from the middle of the map to its edges.</summary>
    public float HalfSide => Map == MapKind.Big ? FieldOfView : Distance * HalfView;

    /// <summary>Degrees clockwise from north of what points up on the map.</summary>
    public float Heading => IsTurning && Target is { IsDestroyed: false } target ? HeadingOf(target.Rotation) : 0;

    internal float StartHalfSide => Map == MapKind.Big ? FieldOfView : StartDistance * HalfView;

    /// <summary>Where a place lies on the map: 0 to 1 from the lower left, outside of that beyond its edges.</summary>
    public Vector2 WorldToMap(Vector3 place)
    {
        Vector3 away = place - Centre;
        (float sin, float cos) = MathF.SinCos(Heading * MathEx.DegreesToRadians);
        return new Vector2(0.5f) + (new Vector2((away.X * cos) - (away.Z * sin), (away.X * sin) + (away.Z * cos)) / (2 * HalfSide));
    }

    /// <summary>The place at height 0 under a point of the map.</summary>
    public Vector3 MapToWorld(Vector2 point)
    {
        Vector2 away = (point - new Vector2(0.5f)) * (2 * HalfSide);
        (float sin, float cos) = MathF.SinCos(Heading * MathEx.DegreesToRadians);
        Vector3 centre = Centre;
        return new Vector3(centre.X + (away.X * cos) + (away.Y * sin), 0, centre.Z - (away.X * sin) + (away.Y * cos));
    }

    /// <summary>Where something faces on a map. What looks straight down, as a map camera, faces where its upper edge points.</summary>
    internal static float HeadingOf(Quaternion rotation)
    {
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, rotation);
        Vector3 way = MathF.Abs(forward.Y) > 0.99f ? Vector3.Transform(Vector3.UnitY, rotation) : forward;
        return MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees;
    }

    protected override void OnLateFrame() =>
        Transform.SetPose(Centre + (Vector3.UnitY * (Map == MapKind.Big ? 1000 : Distance)), Rotations.FromEuler(90, Heading, 0));
}
