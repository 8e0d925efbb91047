using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Vantorra.World.Models;
using Tovan.Vantorra.World.Tests.Streaming;

namespace Tovan.Vantorra.World.Tests;

/// <summary>Whether cars run into what one sees.</summary>
public sealed class SolidityTests(ITestOutputHelper output) : RunningWorld
{
    /// <summary>Metres that a car may sink in, at a rock as large as a mountain as well.</summary>
    private const float Deepest = 0.55f;

    [Fact]
    public void Rocks_houses_and_wrecks_are_solid_right_where_they_are_seen_and_from_the_start()
    {
        SceneLoad scene = Scenes.Load("Assets/Vantorra/BundleResources/Scenes/10x10");
        Assert.True(FrameLoop.RunUntil(() => scene.IsDone));
        foreach (IGrouping<string, Thing> alike in WorldLand.Things.Where(static thing => thing.Kind.Name is "House" or "WreckedCar" || (thing.Mesh.StartsWith("nature/", StringComparison.Ordinal) && thing.Kind.Solid is SolidShape.Mesh or SolidShape.Hull)).GroupBy(static thing => thing.Mesh))
        {
            Thing solid = alike.MaxBy(static thing => thing.Scale.Y)!;
            Matrix4x4 pose = Place(solid);
            Mesh mesh = Assets.Load<Mesh>($"meshes/{solid.Mesh}")!;

            // What only the finer meshes of a house have are light things at its walls.
            mesh = solid.Kind.Name == "House" ? mesh.Coarser[^1] : mesh;
            List<float> depths = [];
            foreach (float height in (ReadOnlySpan<float>)[0.5f, 1.5f])
            {
                for (int i = 0; i < 16; i++)
                {
                    (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / 16);
                    Vector3 way = new(cosine, 0, sine);
                    Vector3 from = solid.Place - (way * mesh.Radius * 2 * solid.Scale.X) + new Vector3(0, height, 0);
                    if (DistanceToDrawn(mesh, pose, from, way) is { } seen)
                    {
                        // Other rocks may stand farther out.
                        const float Before = 2;
                        from += way * (seen - Before);
                        Assert.True(PhysicsWorld.Raycast(from, way, out RayHit hit, Before + Deepest, Layers.Mask("Building")), $"{solid.Mesh} at {solid.Place} is not solid at {i}");
                        depths.Add(hit.Distance - Before);
                    }
                }
            }

            output.WriteLine($"{solid.Mesh}: {depths.Min():F2} to {depths.Max():F2} m");
            Assert.InRange(depths.Min(), -Deepest, Deepest);
        }
    }

    /// <summary>Through an open one the sky shows along the wall.</summary>
    [Fact]
    public void The_edge_of_a_roof_has_an_underside()
    {
        for (int kind = 0; kind < 8; kind++)
        {
            Vector3 size = Houses.SizeOf(kind);
            Mesh house = Houses.Build(kind);
            Assert.All([house, .. house.Coarser], mesh =>
            {
                // Just before the wall, which leans in.
                Vector3 below = new(-size.X * 0.4f, size.Y - 0.3f, (size.Z * 0.475f) + 0.1f);
                Assert.InRange(DistanceToDrawn(mesh, Matrix4x4.Identity, below, Vector3.UnitY) ?? 0, 0.2f, 0.3f);
            });
        }
    }

    /// <summary>Large ones stand in the scene already, all others come with their zone.</summary>
    private static Matrix4x4 Place(Thing thing)
    {
        SceneObject made = thing.IsLandmark ? new SceneObject("Pose") : SceneObject.Instantiate(Assets.Load<SceneObject>($"Assets/Vantorra/Art/World/{thing.Mesh}.prefab")!);
        made.Transform.Position = thing.Place;
        made.Transform.EulerAngles = thing.Turn;
        made.Transform.LocalScale = thing.Scale;
        return made.Transform.LocalToWorld;
    }

    private static float? DistanceToDrawn(Mesh mesh, in Matrix4x4 pose, Vector3 from, Vector3 way)
    {
        Matrix4x4.Invert(pose, out Matrix4x4 back);
        from = Vector3.Transform(from, back);
        way = Vector3.TransformNormal(way, back);
        float? nearest = null;
        for (int i = 0; i < mesh.IndexCount; i += 3)
        {
            Vector3 a = mesh.Vertices[(int)mesh.Indices[i]].Position - from;
            Vector3 b = mesh.Vertices[(int)mesh.Indices[i + 1]].Position - from;
            Vector3 c = mesh.Vertices[(int)mesh.Indices[i + 2]].Position - from;
            float ab = Vector3.Dot(way, Vector3.Cross(a, b));
            float bc = Vector3.Dot(way, Vector3.Cross(b, c));
            float ca = Vector3.Dot(way, Vector3.Cross(c, a));
            float distance = Vector3.Dot(a, Vector3.Cross(b, c)) / (ab + bc + ca);
            bool isCrossed = MathF.Abs(MathF.Sign(ab) + MathF.Sign(bc) + MathF.Sign(ca)) == 3;
            if (isCrossed && distance > 0 && !(distance > nearest))
            {
                nearest = distance;
            }
        }

        return nearest;
    }
}
