using System.Xml.Linq;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>Makes a land from its recipe. A large one takes half a second on all cores, so it may be done on any thread.</summary>
public static class LandFile
{
    /// <summary>Regions, rivers and roads, in the order in which they lie upon each other.</summary>
    public static Land Read(string text)
    {
        XElement element = XElement.Parse(text);
        Region[] regions = ReadAll<Region>("region");
        River[] rivers = ReadAll<River>("river");
        Road[] roads = ReadAll<Road>("road");
        if (regions.Length + rivers.Length == 0)
        {
            return MeshRecipes.ReadInto(new Land(new RoadNet([.. roads.Select(static r => r.Through)])), element);
        }

        List<RoadLine> lines = RoadNet.LayAll(roads);
        Relief relief = new(regions, rivers, lines, MeshRecipes.Value(element, "swell", 26f));
        return MeshRecipes.ReadInto(new Land(new RoadNet(lines, relief), relief) { Places = ReadAll<Place>("place") }, element);

        T[] ReadAll<T>(string name) where T : class, new() => [.. element.Elements(name).Select(static e => MeshRecipes.ReadInto(new T(), e))];
    }
}
