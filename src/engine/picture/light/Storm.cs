using System.Numerics;
using Silk.NET.OpenGL;

namespace Tovan.Engine.Picture;

/// <summary>Dust that fills the air everywhere outside a circle. The object's place is its middle, its scale along x the radius in metres.</summary>
/// <remarks>Haze swallows what stands in the dust (shared.glsl), and clouds are drawn where one sees into it (storm.frag). Both follow how far each line of sight runs through the dust, so there is no side from which the storm has an edge.</remarks>
public sealed class Storm : Component
{
    private const int Corners = 2 * (Sectors + 1);
    private const int Sectors = 96;

    /// <summary>Metres: as templates have it, before anybody has said where the storm is, and nothing at all before it comes.</summary>
    private const float Unset = 1;

    private static readonly Material s_clouds = new("storm");

    private static Storm? s_last;

    /// <summary>The last one that began, once it has a radius; none in fair weather.</summary>
    public static Storm? Current => s_last is { } storm && storm.Transform.LossyScale.X > Unset ? storm : null;

    /// <summary>Metres through which one can just see in the dust.</summary>
    public float Sight { get; set; } = 400;

    /// <summary>East and north of the middle from the camera, radius, and how much a metre hides; nothing in fair weather.</summary>
    internal static Vector4 Seen(Vector3 camera) => Current is { } storm
        ? new Vector4(storm.Transform.Position.X - camera.X, storm.Transform.Position.Z - camera.Z, storm.Transform.LossyScale.X, 3 / storm.Sight)
        : new Vector4(0, 0, 1e6f, 0);

    /// <summary>Over the sky and all that stands behind the dust's front. The shader places the corners around the camera.</summary>
    internal static void DrawClouds(ShaderVariant variant)
    {
        if (Current is not null)
        {
            FullScreen.Draw(s_clouds, variant, PrimitiveType.TriangleStrip, Corners);
        }
    }

    protected override void OnEnabled() => s_last = this;

    protected override void OnDisabled() => s_last = s_last == this ? null : s_last;
}
