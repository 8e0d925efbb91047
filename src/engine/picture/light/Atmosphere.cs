using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>The colours of a scene's sky, its haze and the light that comes from everywhere. Linear colours.</summary>
public sealed class Atmosphere : Component
{
    private static readonly List<Atmosphere> s_all = [];

    /// <summary>A warm evening in the desert, for scenes that say nothing.</summary>
    private static readonly Atmosphere s_usual = new();

    /// <summary>Of the active scene.</summary>
    public static Atmosphere Current
    {
        get
        {
            Atmosphere? any = null;
            foreach (Atmosphere one in s_all)
            {
                if (ReferenceEquals(one.SceneObject.Scene, Scenes.Active))
                {
                    return one;
                }

                any ??= one;
            }

            return any ?? s_usual;
        }
    }

    // Each colour twice: on the side away from the sun, and towards it.
    public Vector3 HorizonAway { get; set; } = new(1.02f, 0.66f, 0.50f);

    public Vector3 HorizonSun { get; set; } = new(1.42f, 0.72f, 0.29f);

    public Vector3 LowAway { get; set; } = new(0.78f, 0.62f, 0.66f);

    public Vector3 LowSun { get; set; } = new(1.05f, 0.62f, 0.36f);

    public Vector3 MiddleAway { get; set; } = new(0.30f, 0.55f, 0.74f);

    public Vector3 MiddleSun { get; set; } = new(0.72f, 0.55f, 0.50f);

    public Vector3 TopAway { get; set; } = new(0.05f, 0.25f, 0.50f);

    public Vector3 TopSun { get; set; } = new(0.12f, 0.29f, 0.48f);

    /// <summary>Light of the sky around the sun.</summary>
    public Vector3 Glow { get; set; } = new(1, 0.46f, 0.13f);

    /// <summary>Light from above on everything, also in shadow.</summary>
    public Vector3 LightFromSky { get; set; } = new(0.32f, 0.40f, 0.63f);

    /// <summary>Light thrown back by the ground.</summary>
    public Vector3 LightFromGround { get; set; } = new(0.32f, 0.20f, 0.15f);

    /// <summary>0 for a clear sky, 1 for thick streaks of cloud.</summary>
    public float Clouds { get; set; } = 0.62f;

    /// <summary>Haze per metre, at any height.</summary>
    public float Haze { get; set; } = 0.00022f;

    /// <summary>Haze per metre that lies in the hollows.</summary>
    public float GroundHaze { get; set; } = 0.00115f;

    /// <summary>Metres over which the haze of the hollows thins out.</summary>
    public float GroundHazeHeight { get; set; } = 70;

    /// <summary>Metres before the camera where the air is still clear.</summary>
    public float ClearAir { get; set; } = 260;

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);
}
