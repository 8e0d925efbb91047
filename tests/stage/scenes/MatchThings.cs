/*
 * Puts single things of a match into the world that the scene World builds, so that their looks
 * can be judged alone. Each entry of THINGS is split into a path and its numbers, loaded, and
 * placed relative to the camera that World leaves behind, so World must be built first.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.World;

namespace Tovan.Stage.Scenes;

/// <summary>Things of a match in the world of matches, without a match. Choose the place as for the scene World.</summary>
/// <remarks>THINGS="location metresAhead metresAside scale; …".</remarks>
public sealed class MatchThings : StageScene
{
    public override void Build()
    {
        new World().Build();
        Transform eye = SceneObject.Find("Camera")!.Transform;
        foreach (string thing in (Environment.GetEnvironmentVariable("THINGS") ?? "match/looks/Goal 120 0 1").Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = thing.Split(' ');
            float[] numbers = [.. parts[1..].Select(static n => float.Parse(n, System.Globalization.CultureInfo.InvariantCulture))];
            SceneObject made = SceneObject.Instantiate(Assets.Load<SceneObject>(parts[0])!);
            made.SetActive(true);
            Vector3 at = eye.Position + (Vectors.Normalise(Vectors.Flat(eye.Forward)) * numbers[0]) + (eye.Right * numbers[1]);
            // An optional fourth number lifts the thing above the surface.
            made.Transform.Position = at with { Y = WorldLand.Land.SurfaceAt(at.X, at.Z) + (numbers.Length > 3 ? numbers[3] : 0) };
            // A scale of 100 or more stretches only X and Z and leaves the height at 1.
            made.Transform.LocalScale = numbers[2] < 100 ? new Vector3(numbers[2]) : new Vector3(numbers[2], 1, numbers[2]);
        }
    }
}
