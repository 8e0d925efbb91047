using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Navigation;

/// <summary>Ways lead round its rectangle: something stands there for now that does not belong to the land.</summary>
/// <remarks>It has to be there before anybody looks for a way: <see cref="GroundWays"/> keeps what it was asked once.</remarks>
public sealed class Detour : Component
{
    /// <summary>Replaced as a whole: searches read it on other threads.</summary>
    private static (Detour Owner, Obstacles.Footprint Place)[] s_all = [];

    /// <summary>Metres along x and z.</summary>
    public Vector2 Size { get; set; }

    /// <summary>True where something so wide gets straight past all of them.</summary>
    public static bool IsClear(Vector2 from, Vector2 to, float halfWidth)
    {
        foreach ((_, Obstacles.Footprint place) in s_all)
        {
            if (place.IsMet(from, to, halfWidth))
            {
                return false;
            }
        }

        return true;
    }

    protected override void OnEnabled() =>
        s_all = [.. s_all, (this, new Obstacles.Footprint(Vectors.OnMap(Transform.Position), Vectors.Normalise(Vectors.OnMap(Transform.Right)), Size / 2))];

    protected override void OnDisabled() => s_all = Array.FindAll(s_all, one => one.Owner != this);
}
