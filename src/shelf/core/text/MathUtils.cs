namespace Tovan.Core.Utils;

/// <summary>Small geometry that the game asks for by plain numbers.</summary>
public static class MathUtils
{
    /// <summary>Whether a point lies in the sector around (cx, cy) that opens by a half-angle to both sides of the unit direction (ux, uy).</summary>
    public static bool IsPointInCircularSector(float cx, float cy, float ux, float uy, float squaredR, float cosTheta, float px, float py)
    {
        float x = px - cx;
        float y = py - cy;
        float squaredLength = (x * x) + (y * y);
        if (squaredLength > squaredR)
        {
            return false;
        }

        // Comparing squares saves the root; the signs then need cases of their own.
        float dot = (x * ux) + (y * uy);
        float squaredEdge = squaredLength * cosTheta * cosTheta;
        return cosTheta >= 0 && dot >= 0 ? dot * dot > squaredEdge
            : cosTheta < 0 && dot < 0 ? dot * dot < squaredEdge
            : dot >= 0;
    }
}
