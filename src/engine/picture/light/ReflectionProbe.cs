using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>What polished things mirror of a place besides its sky and its ground: walls or rocks that stand around there.</summary>
public sealed class ReflectionProbe : Component
{
    private static readonly List<ReflectionProbe> s_all = [];

    public Colour Colour { get; set; } = new(0.8f, 0.6f, 0.45f);

    /// <summary>Degrees above the horizon up to which they hide the sky.</summary>
    public float Height { get; set; } = 10;

    /// <summary>Metres. From half of it on it fades; 0 reaches everywhere, below all others.</summary>
    public float Range { get; set; }

    /// <summary>Colour in amounts of light, and the sine of the height, where the camera is.</summary>
    internal static Vector4 At(Vector3 place)
    {
        Vector4 mirrored = default;
        foreach (ReflectionProbe probe in s_all)
        {
            float distance = Vector3.Distance(probe.Transform.Position, place);
            float part = probe.Range <= 0 ? 1 : MathEx.Clamp01(2 - (2 * distance / probe.Range));
            mirrored = Vector4.Lerp(mirrored, new Vector4(Light.Linear(probe.Colour), MathF.Sin(probe.Height * MathEx.DegreesToRadians)), part);
        }

        return mirrored;
    }

    protected override void OnEnabled() => s_all.Insert(Range <= 0 ? 0 : s_all.Count, this);

    protected override void OnDisabled() => s_all.Remove(this);
}
