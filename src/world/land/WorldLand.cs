using Tovan.Engine;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World;

/// <summary>The desert that all matches are driven in, and all that stands on it. Whoever needs a height, a road or a house asks here.</summary>
public static class WorldLand
{
    public const string Location = "lands/World";

    /// <summary>Metres from the origin to the edges.</summary>
    public const float HalfSide = 5120;

    private static Land? s_furnished;
    private static IReadOnlyList<Thing> s_things = [];

    public static Land Land => Assets.Load<Land>(Location) ?? throw new InvalidOperationException($"There is no land '{Location}'.");

    /// <summary>Houses, rocks, signs. A thing's place in the list is its number in the map.</summary>
    public static IReadOnlyList<Thing> Things
    {
        get
        {
            Land land = Land;
            if (!ReferenceEquals(land, s_furnished))
            {
                s_things = Furnisher.Furnish(land);
                s_furnished = land;
            }

            return s_things;
        }
    }
}
