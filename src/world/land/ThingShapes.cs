using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World;

/// <summary>Looks once at each mesh of which things are made.</summary>
internal static class ThingShapes
{
    /// <summary>By the meshes' names. They come in behind the loading screen, a few in each frame.</summary>
    public static async GameTask<Dictionary<string, T>> Measure<T>(IEnumerable<Thing> things, Func<string, Mesh, T> measure)
    {
        Dictionary<string, GameTask<Mesh?>> loads = things.Select(static thing => thing.Mesh).Distinct().ToDictionary(static mesh => mesh, static mesh => Assets.LoadAsync<Mesh>($"meshes/{mesh}"));
        Dictionary<string, T> shapes = [];
        foreach ((string name, GameTask<Mesh?> load) in loads)
        {
            if (await load is { } mesh)
            {
                shapes[name] = measure(name, mesh);
            }
        }

        return shapes;
    }
}
