using System.Runtime.CompilerServices;

namespace Tovan.Engine.Physics;

/// <summary>How much of its load a tyre turns into grip at a given slip: up to a peak, down to a plateau.</summary>
public struct FrictionCurve(float extremumSlip, float extremumValue, float asymptoteSlip, float asymptoteValue, float stiffness = 1)
{
    /// <summary>The slip with the most grip.</summary>
    public float ExtremumSlip = extremumSlip;

    public float ExtremumValue = extremumValue;

    /// <summary>From this slip on the grip stays the same.</summary>
    public float AsymptoteSlip = asymptoteSlip;

    public float AsymptoteValue = asymptoteValue;

    /// <summary>Scales the whole curve; surfaces change it all the time.</summary>
    public float Stiffness = stiffness;

    /// <summary>From content files: extremum slip and value, asymptote slip and value, and perhaps the stiffness.</summary>
    public static FrictionCurve Parse(string text, IFormatProvider format)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return parts.Length is 4 or 5
            ? new FrictionCurve(Number(0), Number(1), Number(2), Number(3), parts.Length == 5 ? Number(4) : 1)
            : throw new FormatException("A friction curve has four or five numbers.");

        float Number(int index) => float.Parse(parts[index], format);
    }

    /// <summary>Grip as a share of the load, for a slip of zero or more.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly float At(float slip)
    {
        if (slip < ExtremumSlip)
        {
            float t = slip / ExtremumSlip;
            return Stiffness * ExtremumValue * t * (2 - t);
        }

        if (slip < AsymptoteSlip)
        {
            float t = (slip - ExtremumSlip) / (AsymptoteSlip - ExtremumSlip);
            return Stiffness * (ExtremumValue + ((AsymptoteValue - ExtremumValue) * t * t * (3 - (2 * t))));
        }

        return Stiffness * AsymptoteValue;
    }

    /// <summary>Grip divided by slip, which stays finite at zero slip.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly float PerSlip(float slip) =>
        slip < ExtremumSlip ? Stiffness * ExtremumValue * (2 - (slip / ExtremumSlip)) / ExtremumSlip : At(slip) / MathF.Max(slip, 1e-6f);
}
