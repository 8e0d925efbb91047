using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>Draws a shader over the whole of the bound framebuffer.</summary>
internal static class FullScreen
{
    private static uint s_nothing;
    private static int s_generation;

    public static void Draw(Material material, ShaderVariant variant) => Draw(material, variant, PrimitiveType.Triangles, 3);

    /// <summary>Corners that the shader places by their numbers alone.</summary>
    public static void Draw(Material material, ShaderVariant variant, PrimitiveType shape, int corners)
    {
        GL gl = Gl.Api;
        if (s_generation != Gl.Generation)
        {
            // The triangle's corners come from the shader, yet OpenGL wants some vertex array to be bound.
            s_nothing = gl.GenVertexArray();
            s_generation = Gl.Generation;
        }

        ShaderProgram.Get(material.Shader, variant).Use(material);
        gl.BindVertexArray(s_nothing);
        gl.DrawArrays(shape, 0, (uint)corners);
        PictureCounters.Count(shape == PrimitiveType.Triangles ? corners / 3 : corners - 2);
    }
}
