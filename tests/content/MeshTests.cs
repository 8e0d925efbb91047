using System.Xml.Linq;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Content.Tests;

public sealed class MeshTests : FreshWorld
{
    public static TheoryData<string> Recipes => [.. Directory.EnumerateFiles(Assets.InstalledFile("meshes"), "*.mesh", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(Assets.InstalledFile(), f).Replace('\\', '/'))];

    [Theory]
    [MemberData(nameof(Recipes))]
    public void Every_recipe_gives_a_sound_mesh_that_gets_coarser(string file)
    {
        Mesh mesh = MeshRecipes.Make(XElement.Parse(File.ReadAllText(Assets.InstalledFile(file))));
        int triangles = int.MaxValue;
        foreach (Mesh level in (Mesh[])[mesh, .. mesh.Coarser])
        {
            Assert.InRange(level.IndexCount, 3, triangles - 1);
            triangles = level.IndexCount;
            foreach (Vertex vertex in level.Vertices)
            {
                Assert.InRange(vertex.Normal.Length(), 0.99f, 1.01f);
                Assert.True(vertex.Position.Length() < 10_000);
            }
        }
    }
}
