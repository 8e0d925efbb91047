using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>Lets the graphics card pack pictures into the blocks that it reads by itself.</summary>
public static unsafe class GPUTextureCompressor
{
    /// <summary>Pixels along a block's side.</summary>
    public const int BlockSide = 4;

    private static readonly Material s_material = new("pack");
    private static readonly Material s_alphaMaterial = new("packalpha");

    /// <summary>False leaves all pictures as they are.</summary>
    public static bool EnableCompress { get; set; } = true;

    /// <param name="hasAlpha">Keeps the alpha as well, in blocks twice as large.</param>
    /// <returns>The packed copy; 0 where the card knows no such blocks.</returns>
    internal static uint Pack(Texture picture, bool hasAlpha)
    {
        Material material = hasAlpha ? s_alphaMaterial : s_material;
        GL gl = Gl.Api;
        uint columns = (uint)(picture.Width / BlockSide);
        uint rows = (uint)(picture.Height / BlockSide);
        uint size = columns * rows * (hasAlpha ? 16u : 8u);
        material.SetTexture("uPicture", picture);
        uint blocks = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, blocks);
        PixelFormat blockFormat = hasAlpha ? PixelFormat.RgbaInteger : PixelFormat.RGInteger;
        gl.TexImage2D(TextureTarget.Texture2D, 0, (int)(hasAlpha ? InternalFormat.Rgba32ui : InternalFormat.RG32ui), columns, rows, 0, blockFormat, PixelType.UnsignedInt, null);
        GpuTextures.Sampling(GLEnum.Nearest, GLEnum.Nearest, GLEnum.ClampToEdge);
        uint framebuffer = GpuTextures.CreateFramebuffer(blocks, 0);
        DrawPass.Begin(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, columns, rows);
        FullScreen.Draw(material, default);

        // The blocks go from one texture into the other without a way through the program's memory.
        uint passage = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, passage);
        gl.BufferData(BufferTargetARB.PixelPackBuffer, size, null, BufferUsageARB.StreamCopy);
        DrawPass.End();
        gl.ReadPixels(0, 0, columns, rows, blockFormat, PixelType.UnsignedInt, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, passage);
        while (gl.GetError() != GLEnum.NoError)
        {
        }

        uint packed = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, packed);
        gl.CompressedTexImage2D(TextureTarget.Texture2D, 0, hasAlpha ? InternalFormat.CompressedRgbaS3TCDxt5Ext : InternalFormat.CompressedRgbS3TCDxt1Ext, (uint)picture.Width, (uint)picture.Height, 0, size, null);
        bool isKnown = gl.GetError() == GLEnum.NoError;
        GpuTextures.Sampling(GLEnum.Linear, GLEnum.Linear, GLEnum.ClampToEdge);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
        DrawPass.Begin(FramebufferTarget.Framebuffer, 0);
        gl.DeleteBuffer(passage);
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(blocks);
        if (!isKnown)
        {
            gl.DeleteTexture(packed);
        }

        return isKnown ? packed : 0;
    }
}
