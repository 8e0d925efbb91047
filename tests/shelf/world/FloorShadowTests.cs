using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Shelf.Tests;

/// <summary>Cars of the hall throw their shadow on its floor, away from the light.</summary>
public sealed class FloorShadowTests : FreshWorld
{
    [Theory]
    [InlineData("Car", 0.0f, 0.0f)]
    [InlineData("Car", 0.5f, 0.5f)]       // light from the left throws it to the right, as far as the roof is high
    [InlineData("Cube", 0.0f, null)]     // the block that stands for a car from afar throws none
    public void The_shadow_falls_where_the_light_sends_it(string mesh, float slant, float? expectedX)
    {
        PlanarShadow.PlanarShadow floor = new SceneObject("Floor").AddComponent<PlanarShadow.PlanarShadow>();
        floor.m_TextureResolution = 100;
        floor.m_Light = new SceneObject("Light").Transform;
        floor.m_Light.LookAt(new Vector3(slant, -1, 0), Vector3.UnitZ);
        MeshRenderer roof = new SceneObject("Roof").AddComponent<MeshRenderer>();
        roof.Mesh = new Mesh([Corner(-0.2f, -0.2f), Corner(0.2f, -0.2f), Corner(-0.2f, 0.2f), Corner(0.2f, 0.2f)], [0, 1, 2, 1, 3, 2]) { Name = mesh };
        floor.m_Targets.Add(roof.SceneObject);
        floor.Bake();
        byte[] pixels = floor.BakedShadow!.ReadPixels();
        int[] dark = [.. Enumerable.Range(0, 100 * 100).Where(i => pixels[i * 4] < 60)];
        Assert.Equal(expectedX is null, dark.Length == 0);
        if (expectedX is { } x)
        {
            Assert.Equal(x, (dark.Average(static i => (i % 100) + 0.5f) / 50) - 1, 0.03f);
        }
    }

    private static Vertex Corner(float x, float z) => new() { Position = new Vector3(x, 1, z) };
}
