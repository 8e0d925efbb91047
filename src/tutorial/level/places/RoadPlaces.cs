using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.World;

namespace Vantorra.Logic.Tutorial;

/// <summary>Puts all <see cref="RoadPlace"/>s below it where they belong, before any of them begins to live.</summary>
public sealed class RoadPlaces : Component
{
    /// <summary>The point of a road, and where the road leads to from there.</summary>
    public static (Vector3 Position, Quaternion Rotation) Find(string road, float along, float aside = 0, float height = 0, bool isBackward = false)
    {
        Land land = WorldLand.Land;
        RoadLine line = LineOf(road);
        int next = 1;
        float left = along;
        for (; next < line.Points.Length - 1 && Vector2.Distance(line.Points[next - 1], line.Points[next]) is var piece && left > piece; next++)
        {
            left -= piece;
        }

        Vector2 way = Vector2.Normalize(line.Points[next] - line.Points[next - 1]);
        way = isBackward ? -way : way;
        Vector2 at = line.Points[next - 1] + ((isBackward ? -way : way) * left) + (new Vector2(way.Y, -way.X) * aside);
        return (new Vector3(at.X, land.SurfaceAt(at.X, at.Y) + height, at.Y), Rotations.LookRotation(new Vector3(way.X, 0, way.Y)));
    }

    public static float LengthOf(string road)
    {
        Vector2[] points = LineOf(road).Points;
        return points.Zip(points.Skip(1), Vector2.Distance).Sum();
    }

    protected override void OnCreated()
    {
        foreach (RoadPlace place in SceneObject.GetComponentsInChildren<RoadPlace>(includeInactive: true))
        {
            (Vector3 position, Quaternion rotation) = Find(place.Road, place.Along, place.Aside, place.Height, place.IsBackward);
            place.Transform.SetPose(position, rotation);
        }
    }

    private static RoadLine LineOf(string road) =>
        WorldLand.Land.Roads.Roads.FirstOrDefault(line => line.Road.Name == road) ?? throw new InvalidOperationException($"The land has no road '{road}'.");
}
