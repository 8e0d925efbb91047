using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World;

/// <summary>Where on the map cars run into houses, walls and rocks: computer drivers find their ways by it.</summary>
internal static class ThingOutlines
{
    /// <summary>Metres above the ground at which a car hits what stands there. What hangs higher, or lies lower, lets it pass.</summary>
    private const float Bumper = 0.4f;

    /// <summary>A stone that is no higher turns a fast car over all the same, once a wheel runs up it.</summary>
    private const float Kerb = 0.15f;

    /// <summary>And its roof, which an arch may strike.</summary>
    private const float Roof = 1.6f;

    private const float Clearance = 2;

    private const float TrunkRadius = 0.25f;

    /// <summary>Tells a land of them, once.</summary>
    public static async GameTask Measure(Land land, IReadOnlyList<Thing> things)
    {
        if (land.Obstacles.Count > 0)
        {
            return;
        }

        Thing[] solid = [.. things.Where(static thing => Stops(thing.Kind))];
        Dictionary<string, (Mesh Mesh, List<Bounds> Boxes)> shapes = await ThingShapes.Measure(solid, static (name, mesh) => (mesh, BoxesOf(name, mesh)));
        land.Obstacles = await GameTask.InBackground(() => new Obstacles(solid.Where(thing => shapes.ContainsKey(thing.Mesh)).SelectMany(thing => Of(land, thing, shapes[thing.Mesh]))));
    }

    /// <summary>None where the mesh itself tells more.</summary>
    private static List<Bounds> BoxesOf(string name, Mesh mesh)
    {
        Mesh walls = mesh.Coarser.Length > 0 ? mesh.Coarser[^1] : mesh;
        return ThingKind.Of(name).Solid switch
        {
            SolidShape.Parts => SolidParts.Of(walls),
            SolidShape.Core => [SolidParts.Largest(walls)],
            SolidShape.Trunk => [new Bounds(default, new Vector3(TrunkRadius, Clearance, TrunkRadius))],
            SolidShape.Mesh when !IsRamp(name) => [],
            _ => [walls.Bounds],
        };
    }

    /// <summary>What breaks counts as well: nobody drives through a market who can help it.</summary>
    private static bool Stops(ThingKind kind) => kind.Solid != SolidShape.None;

    /// <summary>Nobody is led over one: from behind it is a wall.</summary>
    private static bool IsRamp(string mesh) => ThingKind.Of(mesh).Name == "Ramp";

    private static IEnumerable<Obstacles.Footprint> Of(Land land, Thing thing, (Mesh Mesh, List<Bounds> Boxes) shape)
    {
        Matrix4 pose = Matrix4.Trs(thing.Place, Rotations.FromEuler(thing.Turn.X, thing.Turn.Y, thing.Turn.Z), thing.Scale);
        if (shape.Boxes.Count == 0)
        {
            return Cut(land, shape.Mesh, pose, isDeck: thing.Kind.Name == "Bridge");
        }

        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        return shape.Boxes.Where(box => box.Min.Y * thing.Scale.Y < Clearance && box.Max.Y * thing.Scale.Y > Kerb)
            .Select(box => new Obstacles.Footprint(Vectors.OnMap(pose.Point(box.Centre)), new Vector2(cosine, -sine), Vectors.OnMap(box.Extents * thing.Scale)));
    }

    /// <summary>The line along which bumpers touch it, piece by piece.</summary>
    /// <param name="isDeck">Cars drive on it, between its rails.</param>
    private static List<Obstacles.Footprint> Cut(Land land, Mesh mesh, in Matrix4 pose, bool isDeck)
    {
        List<Obstacles.Footprint> pieces = [];
        Vector3[] corners = new Vector3[mesh.Vertices.Length];
        float highest = HighestAround(land, mesh.Bounds, pose);
        for (int i = 0; i < corners.Length; i++)
        {
            // From here on heights count from the bumper. SPEED: the ground is only asked for at the foot of a mountain.
            corners[i] = pose.Point(mesh.Vertices[i].Position);
            float ground = corners[i].Y > highest + Roof ? highest : land.SurfaceAt(corners[i].X, corners[i].Z);
            corners[i].Y = (isDeck ? mesh.Vertices[i].Position.Y : corners[i].Y - ground) - Bumper;
        }

        CutAt(0, mesh, corners, pieces);
        CutAt(Roof - Bumper, mesh, corners, pieces);
        return pieces;
    }

    private static void CutAt(float height, Mesh mesh, Vector3[] corners, List<Obstacles.Footprint> pieces)
    {
        const float Thin = 0.05f;
        Span<Vector2> crossings = stackalloc Vector2[3];
        for (int i = 0; i < mesh.IndexCount; i += 3)
        {
            int count = 0;
            for (int side = 0; side < 3; side++)
            {
                Vector3 one = corners[(int)mesh.Indices[i + side]];
                Vector3 other = corners[(int)mesh.Indices[i + ((side + 1) % 3)]];
                if (one.Y < height != other.Y < height)
                {
                    crossings[count++] = Vectors.OnMap(Vector3.Lerp(one, other, (one.Y - height) / (one.Y - other.Y)));
                }
            }

            if (count == 2 && Vector2.Distance(crossings[0], crossings[1]) is > Thin and var length)
            {
                pieces.Add(new Obstacles.Footprint((crossings[0] + crossings[1]) / 2, (crossings[1] - crossings[0]) / length, new Vector2(length / 2, Thin)));
            }
        }
    }

    /// <summary>A little more than the height of the ground below it.</summary>
    private static float HighestAround(Land land, in Bounds bounds, in Matrix4 pose)
    {
        const int Across = 7;
        const float Steepness = 0.2f;
        float highest = float.MinValue;
        for (int i = 0; i < Across * Across; i++)
        {
            Vector3 part = new((i % Across / (Across - 1f) * 2) - 1, 0, (i / Across / (Across - 1f) * 2) - 1);
            Vector3 at = pose.Point(bounds.Centre + (bounds.Extents * part));
            highest = MathF.Max(highest, land.SurfaceAt(at.X, at.Z));
        }

        return highest + (Steepness * pose.Vector(bounds.Extents).Length() / Across);
    }
}
