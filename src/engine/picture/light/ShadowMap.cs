using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>The depth that the sun sees, in one texture: a fine square around the camera on the left, a wide one on the right.</summary>
public sealed class ShadowMap
{
    /// <summary>Metres from the middle of the wide square to its edge.</summary>
    public const float FarReach = 190;

    /// <summary>Metres towards the sun and away from it in which depths are told apart.</summary>
    private const float Depth = 320;

    /// <summary>Metres towards the sun from which mountains still throw shadows. What stands before the map's depths lies flat on their border.</summary>
    private const float CastersReach = 800;

    private uint _texture;
    private uint _framebuffer;
    private int _size;
    private int _generation;

    public uint Texture => _texture;

    /// <summary>Metres from the middle of the fine square to its edge.</summary>
    public float Reach { get; private set; }

    public float TexelMetres => 2 * Reach / _size;

    public int Size => _size;

    /// <summary>The middle of a square in the sun's view, moved by whole texels only: else the edges of shadows crawl.</summary>
    public Vector3 Middle(Vector3 centre, in Matrix4x4 turn, float reach)
    {
        float texel = 2 * reach / _size;
        Vector3 middle = Vector3.Transform(centre, turn);
        return new Vector3(MathF.Floor(middle.X / texel) * texel, MathF.Floor(middle.Y / texel) * texel, middle.Z);
    }

    /// <summary>From places relative to a point of the world to a square of the map; small numbers all the way.</summary>
    public static Matrix4x4 View(in Matrix4x4 turn, Vector3 middle, Vector3 origin, float reach) => View(turn, middle, origin, reach, Depth);

    /// <summary>All that can throw a shadow into a square of the map.</summary>
    public static Frustum Casters(in Matrix4x4 turn, Vector3 middle, float reach) => Frustum.FromViewProjection(View(turn, middle, default, reach, CastersReach));

    /// <param name="split">The fine square's side as a part of the wide one's.</param>
    public void Prepare(int size, float split)
    {
        Reach = FarReach * split;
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
        _texture = GpuTextures.CreateDepth(size * 2, size);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
        _framebuffer = GpuTextures.CreateFramebuffer(0, _texture);
    }

    public void Clear()
    {
        DrawPass.Begin(FramebufferTarget.Framebuffer, _framebuffer);
        Gl.Api.Clear(ClearBufferMask.DepthBufferBit);
    }

    /// <summary>Draws one of the two squares; call <see cref="Clear"/> before the first.</summary>
    public void Draw(DrawQueue queue, bool isFar)
    {
        GL gl = Gl.Api;
        DrawPass.Begin(FramebufferTarget.Framebuffer, _framebuffer);
        gl.Viewport(isFar ? _size : 0, 0, (uint)_size, (uint)_size);
        gl.Enable(EnableCap.DepthClamp);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(1.5f, 3);
        queue.DrawSolid(new ShaderVariant(false, 0, IsDepthOnly: true));
        gl.Disable(EnableCap.PolygonOffsetFill);
        gl.Disable(EnableCap.DepthClamp);
    }

    /// <summary>From the world's axes to the sun's.</summary>
    public static Matrix4x4 Turn(Vector3 toSun)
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

    private static Matrix4x4 View(in Matrix4x4 turn, Vector3 middle, Vector3 origin, float reach, float towardsSun) =>
        turn * Matrix4x4.CreateTranslation(Vector3.Transform(origin, turn) - middle) * Projections.Orthographic(reach, 1, -towardsSun, Depth);
}
