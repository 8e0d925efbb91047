using System.Numerics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Where two rays cross when they are looked at along z.</summary>
public static class RayUtil
{
    /// <summary>Metres along z by which rays may miss each other.</summary>
    private const float MARGIN_OF_ERROR = 100;

    public static bool TryFindIntersection((Vector3 Origin, Vector3 Direction) ray1, (Vector3 Origin, Vector3 Direction) ray2, out Vector3 intersection)
    {
        intersection = default;
        Vector3 a = ray1.Direction;
        Vector3 b = ray2.Direction;
        float determinant = (a.X * b.Y) - (a.Y * b.X);
        if (determinant == 0)
        {
            return false;
        }

        Vector3 way = ray2.Origin - ray1.Origin;
        float along1 = ((way.X * b.Y) - (way.Y * b.X)) / determinant;
        float along2 = ((way.X * a.Y) - (way.Y * a.X)) / determinant;
        Vector3 found = ray1.Origin + (a * along1);
        if (along1 < 0 || along2 < 0 || !(MathF.Abs(found.Z - (ray2.Origin.Z + (b.Z * along2))) < MARGIN_OF_ERROR))
        {
            return false;
        }

        intersection = found;
        return true;
    }
}
