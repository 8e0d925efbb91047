using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>Draws a shader over the whole of the bound framebuffer.</summary>
internal static class FullScreen
{
    private static uint s_nothing;
    private static int s_generation;

    public static void Draw(Material material, ShaderVariant variant)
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
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        PictureCounters.Count(1);
    }
}
