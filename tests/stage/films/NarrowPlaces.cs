using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.World;

namespace Tovan.Stage;

/// <summary>Places in a town at which a car is put back with its tail to something, always the same ones: there the lens has the least room.</summary>
internal sealed class NarrowPlaces(Action<Vector2, float> put)
{
    private const string Town = "Amberwell";

    /// <summary>Metres from the car's middle to what it has behind it.</summary>
    private const float Behind = 2.7f;

    /// <summary>Metres of room that it needs beside its middle.</summary>
    private const float Beside = 1.2f;

    /// <summary>Metres between lens and bodywork. Nearer, the body fills the picture.</summary>
    private const float Nearest = 1.3f;

    private static readonly int s_solid = Layers.Mask("Building", "EnvironmentItem");

    private readonly Collider[] _met = new Collider[1];
    private readonly Random _chance = new(200);

    private static CarController Car => Film.Car;

    /// <summary>One picture of each.</summary>
    public void Show(Film film, int count)
    {
        int tooNear = 0;
        for (int i = 0; i < count;)
        {
            if (!TryPut())
            {
                continue;
            }

            film.Take(0.02, every: 1);
            Vector3 eye = Car.Transform.InverseTransformPoint(Camera.Main!.Transform.Position);
            Bounds body = Car.LocalBounds;
            float metres = Vector3.Distance(eye, Vector3.Clamp(eye, body.Min, body.Max));
            tooNear += metres < Nearest ? 1 : 0;
            Log.Info($"{i++}: stand:{Car.Transform.Position.X:0.0}:{Car.Transform.Position.Z:0.0}:{Car.Transform.EulerAngles.Y:0}, {metres:0.0} m from lens to bodywork");
        }

        Log.Info($"The lens is nearer than {Nearest} m to the bodywork at {tooNear} of {count} places.");
    }

    private bool TryPut()
    {
        Place town = WorldLand.Land.Places.Single(static place => place.Name == Town);
        (float sine, float cosine) = MathF.SinCos(_chance.NextSingle() * MathF.Tau);
        Vector2 at = town.At + (new Vector2(sine, cosine) * town.Size * MathF.Sqrt(_chance.NextSingle()));
        put(at, 0);
        Vector3 middle = Middle(at);
        Vector3 towards = default;
        float nearest = 12;
        for (int i = 0; i < 16; i++)
        {
            (sine, cosine) = MathF.SinCos(i * MathF.Tau / 16);
            Vector3 way = new(sine, 0, cosine);
            if (PhysicsWorld.Raycast(middle, way, out RayHit hit, nearest, s_solid) && !hit.Body)
            {
                (nearest, towards) = (hit.Distance, way);
            }
        }

        // From within a house no ray meets its walls.
        if (towards == default || PhysicsWorld.OverlapSphere(middle, Beside, _met, s_solid) > 0)
        {
            return false;
        }

        middle += towards * (nearest - Behind);
        Vector3 right = new(-towards.Z, 0, towards.X);
        if (PhysicsWorld.OverlapSphere(middle, 0.3f, _met, s_solid) > 0 || IsNear(-towards, Behind) || IsNear(right, Beside) || IsNear(-right, Beside))
        {
            return false;
        }

        put(Vectors.OnMap(middle), MathF.Atan2(-towards.X, -towards.Z) * MathEx.RadiansToDegrees);
        return true;

        bool IsNear(Vector3 way, float metres) => PhysicsWorld.Raycast(middle, way, out _, metres, s_solid);
    }

    private static Vector3 Middle(Vector2 at) => new(at.X, WorldLand.Land.SurfaceAt(at.X, at.Y) + 0.7f, at.Y);
}
