using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>The sky's colours in a small picture, painted again only when the sun or the atmosphere changed.</summary>
internal static class SkyTable
{
    private const int Width = 256;
    private const int Height = 128;

    private static readonly Material s_material = new("skytable");
    private static RenderTexture? s_picture;
    private static int s_generation;
    private static int s_painted;

    public static uint Handle => s_picture!.Handle;

    /// <summary>Needs the frame's values on the card, for the sun.</summary>
    public static void Update(Atmosphere air, Vector3 sun)
    {
        HashCode code = default;
        code.Add(sun);
        code.Add(air.HorizonAway);
        code.Add(air.HorizonSun);
        code.Add(air.LowAway);
        code.Add(air.LowSun);
        code.Add(air.MiddleAway);
        code.Add(air.MiddleSun);
        code.Add(air.TopAway);
        code.Add(air.TopSun);
        code.Add(air.Glow);
        int wanted = code.ToHashCode();
        if (s_picture is not null && wanted == s_painted && s_generation == Gl.Generation)
        {
            return;
        }

        s_painted = wanted;
        s_generation = Gl.Generation;
        s_picture ??= new RenderTexture(Width, Height, wide: true);
        Set("uHorizonAway", air.HorizonAway);
        Set("uHorizonSun", air.HorizonSun);
        Set("uLowAway", air.LowAway);
        Set("uLowSun", air.LowSun);
        Set("uMiddleAway", air.MiddleAway);
        Set("uMiddleSun", air.MiddleSun);
        Set("uTopAway", air.TopAway);
        Set("uTopSun", air.TopSun);
        s_material.SetVector("uGlow", new Vector4(air.Glow, 0.7f));
        DrawPass.Begin(FramebufferTarget.Framebuffer, s_picture.Framebuffer);
        Gl.Api.Viewport(0, 0, Width, Height);
        FullScreen.Draw(s_material, default);
    }

    private static void Set(string name, Vector3 colour) => s_material.SetVector(name, new Vector4(colour, 1));
}
