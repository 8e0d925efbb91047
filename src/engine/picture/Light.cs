using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>The sun of a scene: it shines along its object's forward direction.</summary>
public sealed class Light : Component
{
    private static readonly List<Light> s_all = [];

    /// <summary>Linear red, green, blue.</summary>
    public Vector3 Colour { get; set; } = new(1, 0.745f, 0.535f);

    public float Strength { get; set; } = 3.35f;

    public bool CastsShadows { get; set; } = true;

    /// <summary>0 leaves no trace of a shadow, 1 takes all the sun.</summary>
    public float ShadowStrength { get; set; } = 1;

    /// <summary>The light of the active scene; none at all when no scene has one.</summary>
    public static Light? Main
    {
        get
        {
            Light? any = null;
            foreach (Light light in s_all)
            {
                if (ReferenceEquals(light.SceneObject.Scene, Scenes.Active))
                {
                    return light;
                }

                any ??= light;
            }

            return any;
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);
}
