using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>The sun of a scene: it shines along its object's forward direction.</summary>
public sealed class Light : Component
{
    private static readonly List<Light> s_all = [];

    public Colour Colour { get; set; } = new(1, 0.875f, 0.753f);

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

    /// <summary>Amounts of light from a colour as screens and people write it.</summary>
    public static Vector3 Linear(Colour colour) =>
        new(MathF.Pow(colour.R, 2.2f), MathF.Pow(colour.G, 2.2f), MathF.Pow(colour.B, 2.2f));

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);
}
