using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.World;

namespace Tovan.Stage;

/// <summary>Drives the player's car with the keys, as somebody does who knows the way.</summary>
public sealed class Pilot
{
    private readonly HeldKeys _keys = new();

    private static CarController Car => Film.Car;

    /// <summary>A place of a road and its direction there.</summary>
    /// <param name="part">0 is its beginning, 1 its end.</param>
    /// <param name="aside">Metres to the right of its middle.</param>
    public static (Vector2 At, float Heading) On(string road, float part, float aside = 0)
    {
        RoadLine line = Find(road);
        int i = Math.Clamp((int)(line.Points.Length * part), 1, line.Points.Length - 2);
        Vector2 along = line.DirectionAt(i);
        return (line.Points[i] + (new Vector2(along.Y, -along.X) * aside), MathF.Atan2(along.X, along.Y) * MathEx.RadiansToDegrees);
    }

    public void Hold(Key key, bool isWanted = true) => _keys.Hold(key, isWanted);

    public void LetGo() => _keys.LetGo();

    public void Aim(Vector2 goal, float kmh)
    {
        Vector3 way = Vectors.Flat(Car.Transform.InverseTransformPoint(new Vector3(goal.X, Car.Transform.Position.Y, goal.Y)));
        float angle = MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees;
        Hold(Key.W, Car.SpeedInHour < kmh);
        Hold(Key.S, Car.SpeedInHour > kmh + 12);
        Hold(Key.A, angle < -2);
        Hold(Key.D, angle > 2);
    }

    /// <summary>Looks ahead along a road, the farther the faster he goes.</summary>
    public void Follow(string road, float kmh, float aside = 0)
    {
        RoadLine line = Find(road);
        Vector2 self = new(Car.Transform.Position.X, Car.Transform.Position.Z);
        int at = Enumerable.Range(0, line.Points.Length).MinBy(i => Vector2.DistanceSquared(line.Points[i], self));
        int ahead = (int)((12 + (Car.SpeedInHour / 3.6f * 0.9f)) / RoadNet.PieceMetres);
        at = Math.Clamp(at + ahead, 1, line.Points.Length - 2);
        Vector2 along = line.DirectionAt(at);
        Aim(line.Points[at] + (new Vector2(along.Y, -along.X) * aside), kmh);
    }

    private static RoadLine Find(string road) => WorldLand.Land.Roads.Roads.First(r => r.Road.Name == road);
}
