/*
 * Checks a pass that redraws chosen layers with another material, by counting what lands in the
 * draw queue, and a volume that keeps one setting per type. Both tests build their scene in memory
 * and hand the feature its camera, view and queue directly.
 */
using System.Numerics;
using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class PictureTests : FreshWorld
{
    [Theory]
    [InlineData("MainCamera", 3, 1)]
    [InlineData("MainCamera", 4, 0)]    // the thing is on another layer
    [InlineData("Untagged", 3, 0)]      // a mirror
    public void Only_the_main_camera_sees_things_with_the_other_material(string tag, int layer, int drawn)
    {
        Mesh mesh = new();
        mesh.SetGeometry([new Vertex(), new Vertex { Position = Vector3.UnitX }, new Vertex { Position = Vector3.UnitY }], [0, 1, 2]);
        MeshRenderer thing = new SceneObject("Thing") { Layer = 3 }.AddComponent<MeshRenderer>();
        (thing.Mesh, thing.Material) = (mesh, new Material());
        thing.Transform.Position = new Vector3(0, 0, 5);
        Camera camera = new SceneObject("Camera") { Tag = tag }.AddComponent<Camera>();
        DrawQueue queue = new();
        // The mask has one bit per layer: 1 << 3 takes in the thing's layer 3, while 1 << 4 misses
        // it and the queue stays at 0.
        CustomRenderObjects feature = new() { LayerMask = 1 << layer, OverrideMaterial = new Material("glow") };
        feature.AddRenderPasses(camera, new SceneView { Frustum = camera.Frustum }, queue);
        Assert.Equal(drawn, queue.InstanceCount);
    }

    [Fact]
    public void A_volume_takes_one_setting_of_each_new_kind()
    {
        Volume volume = new SceneObject("Volume").AddComponent<Volume>();
        volume.AddDefault<Fog>();
        volume.AddDefault<Fog>();
        // Fog was added twice, yet the copied profile holds it once.
        Assert.Single(volume.Profile.Copy().Components);
        Assert.NotNull(volume.Profile.Get<Fog>());
    }

    private sealed class Fog;
}
