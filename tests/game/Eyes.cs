using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>What the player has in his picture.</summary>
internal static class Eyes
{
    /// <summary>Metres up to which one notices a car.</summary>
    private const float Sight = 120;

    private const float Wide = 16f / 9;

    public static bool See(Vector3 place)
    {
        if (Camera.Main is not { } eye)
        {
            return false;
        }

        Vector3 seen = eye.Transform.InverseTransformPoint(place);
        float half = MathF.Tan(eye.FieldOfView * MathEx.DegreesToRadians / 2);
        return seen.Z > 0 && seen.Z < Sight && MathF.Abs(seen.X / seen.Z) < Wide * half;
    }
}
