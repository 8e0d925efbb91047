using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>The shadow on the ground of a thing that stands alone, such as a house or a palm, wherever there is no shadow map.</summary>
public sealed class StandingShade : Component
{
    /// <summary>Metres: farther on a flat patch would leave the ground.</summary>
    private const float LongestShadow = 9;

    private static readonly List<StandingShade> s_all = [];
    private static Instance[] s_seen = new Instance[64];

    private Instance _foot;
    private int _poseVersion = -1;

    /// <summary>Metres from its middle to where it leaves the ground.</summary>
    public float FootRadius { get; set; } = 0.3f;

    /// <summary>Metres; half the width of what throws the shadow.</summary>
    public float Radius { get; set; } = 1;

    /// <summary>Metres.</summary>
    public float Height { get; set; } = 3;

    /// <param name="left">How many of those that are far from the eye may be worked out now.</param>
    internal static void MeasureAll(in LandSun sun, Vector3 eye, int left)
    {
        foreach (StandingShade shade in s_all)
        {
            if (shade._poseVersion != shade.Transform.Version && (Vector3.DistanceSquared(shade.Transform.Position, eye) < SunOnThings.Near * SunOnThings.Near || left-- > 0))
            {
                shade.Measure(sun);
            }
        }
    }

    internal static void GatherAll(SceneView view, DrawQueue queue)
    {
        int count = 0;
        foreach (StandingShade shade in s_all)
        {
            if ((view.LayerMask & (1 << shade.SceneObject.Layer)) != 0 && shade._poseVersion == shade.Transform.Version && shade._foot is var foot && ScatterFeet.IsLargeEnough(foot, view) && view.Sees(foot.Position, foot.Tint.Z))
            {
                if (count == s_seen.Length)
                {
                    Array.Resize(ref s_seen, count * 2);
                }

                s_seen[count++] = foot;
            }
        }

        if (count > 0)
        {
            ScatterFeet.Add(s_seen.AsSpan(0, count), queue);
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);

    private void Measure(in LandSun sun)
    {
        ref readonly Matrix4x4 pose = ref Transform.LocalToWorld;
        _poseVersion = Transform.Version;
        Vector3 scale = Transform.LossyScale;
        float wide = MathF.Max(scale.X, scale.Z);
        float height = Height * scale.Y;

        // Measured at half its height: many things are sunk into the ground.
        float reach = sun.On(pose.Translation + new Vector3(0, height / 2, 0), FootRadius * wide);
        _foot = ScatterFeet.Make(sun.Land, pose.Translation, FootRadius * wide, Radius * wide, MathF.Min(height * 2, LongestShadow), reach);
    }
}
