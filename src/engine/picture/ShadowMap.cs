using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>The depth that the sun sees around the camera.</summary>
internal sealed class ShadowMap
{
    /// <summary>Metres from the middle of the map to its edge.</summary>
    public const float Reach = 34;

    /// <summary>Metres towards the sun and away from it that cast and catch shadows.</summary>
    private const float Depth = 140;

    private uint _texture;
    private uint _framebuffer;
    private int _size;
    private int _generation;

    public uint Texture => _texture;

    public float TexelMetres => 2 * Reach / _size;

    public int Size => _size;

    /// <summary>From world to map, with the middle moved by whole texels only: else the edges of shadows crawl.</summary>
    public Matrix4x4 Fit(Vector3 centre, Vector3 toSun, out Matrix4x4 turn, out Vector3 middle)
    {
        turn = SunTurn(toSun);
        middle = Vector3.Transform(centre, turn);
        middle.X = MathF.Floor(middle.X / TexelMetres) * TexelMetres;
        middle.Y = MathF.Floor(middle.Y / TexelMetres) * TexelMetres;
        return turn * Matrix4x4.CreateTranslation(-middle) * Lens;
    }

    /// <summary>From places relative to the camera to the map; small numbers all the way.</summary>
    public static Matrix4x4 Relative(in Matrix4x4 turn, Vector3 middle, Vector3 camera) =>
        turn * Matrix4x4.CreateTranslation(Vector3.Transform(camera, turn) - middle) * Lens;

    public void Prepare(int size)
    {
        if (_size == size && _generation == Gl.Generation)
        {
            return;
        }

        GL gl = Gl.Api;
        if (_texture != 0 && _generation == Gl.Generation)
        {
            gl.DeleteTexture(_texture);
            gl.DeleteFramebuffer(_framebuffer);
        }

        _size = size;
        _generation = Gl.Generation;
        _texture = GpuTextures.CreateDepth(size, size);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
        _framebuffer = GpuTextures.CreateFramebuffer(0, _texture);
    }

    public void Draw(DrawQueue queue)
    {
        GL gl = Gl.Api;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.Viewport(0, 0, (uint)_size, (uint)_size);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(1.5f, 3);
        queue.DrawSolid(new ShaderVariant(false, 0, IsDepthOnly: true));
        gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private static Matrix4x4 Lens => Projections.Orthographic(Reach, 1, -Depth, Depth);

    private static Matrix4x4 SunTurn(Vector3 toSun)
    {
        Vector3 forward = -toSun;
        Vector3 right = Vector3.Normalize(Vector3.Cross(MathF.Abs(forward.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, forward));
        Vector3 up = Vector3.Cross(forward, right);
        // The third column is mirrored like every camera's, see Projections.View.
        return new Matrix4x4(
            right.X, up.X, -forward.X, 0,
            right.Y, up.Y, -forward.Y, 0,
            right.Z, up.Z, -forward.Z, 0,
            0, 0, 0, 1);
    }
}
