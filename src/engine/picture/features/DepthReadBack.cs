using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;
using PixelFormat = Silk.NET.OpenGL.PixelFormat;

namespace Tovan.Engine.Picture;

/// <summary>Brings the depth of a camera's picture to the processor, a few frames late so that nobody waits for the graphics card.</summary>
public sealed class DepthReadBack(int width, int height) : IDisposable
{
    private const int FramesOnTheWay = 2;

    private static readonly Material s_farthest = new("farthest");

    private readonly DepthTexture _source = new();
    private uint _texture;
    private uint _framebuffer;
    private uint _buffer;
    private int _generation;
    private long _startedInFrame = -1;

    public int Width => width;

    public int Height => height;

    /// <summary>Call it when the camera's picture has ended. False while the last one is still on its way, and without a window.</summary>
    public unsafe bool Begin(Camera camera)
    {
        if (_startedInFrame >= 0 || !Gl.IsReady || WorldRenderer.FinishedPicture(camera) is not { } picture)
        {
            return false;
        }

        Prepare();
        GL gl = Gl.Api;
        _source.Source = picture;
        s_farthest.SetTexture("uDepth", _source);
        s_farthest.SetVector("uStep", new Vector4((float)picture.Width / width, (float)picture.Height / height, 0, 0));
        DrawPass.Begin(FramebufferTarget.Framebuffer, _framebuffer);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        FullScreen.Draw(s_farthest, default);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, _buffer);
        DrawPass.End();
        gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Red, PixelType.Float, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        DrawPass.Begin(FramebufferTarget.Framebuffer, 0);
        _startedInFrame = Clock.FrameNumber;
        return true;
    }

    /// <summary>Rows from the lower edge up, -1 at the near plane to 1 at the far one. False until the data is there.</summary>
    public unsafe bool TryTake(Span<float> into)
    {
        if (_startedInFrame < 0 || Clock.FrameNumber < _startedInFrame + FramesOnTheWay || _generation != Gl.Generation)
        {
            return false;
        }

        GL gl = Gl.Api;
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, _buffer);
        void* data = gl.MapBufferRange(BufferTargetARB.PixelPackBuffer, 0, (nuint)(width * height * sizeof(float)), MapBufferAccessMask.ReadBit);
        if (data is not null)
        {
            new ReadOnlySpan<float>(data, width * height).CopyTo(into);
            gl.UnmapBuffer(BufferTargetARB.PixelPackBuffer);
        }

        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        _startedInFrame = -1;
        return data is not null;
    }

    public void Dispose()
    {
        if (_framebuffer != 0 && Gl.IsReady && _generation == Gl.Generation)
        {
            Gl.Api.DeleteFramebuffer(_framebuffer);
            Gl.Api.DeleteTexture(_texture);
            Gl.Api.DeleteBuffer(_buffer);
        }

        _framebuffer = 0;
        _startedInFrame = -1;
    }

    private unsafe void Prepare()
    {
        if (_framebuffer != 0 && _generation == Gl.Generation)
        {
            return;
        }

        GL gl = Gl.Api;
        _generation = Gl.Generation;
        _texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, (int)InternalFormat.R32f, (uint)width, (uint)height, 0, PixelFormat.Red, PixelType.Float, null);
        _framebuffer = GpuTextures.CreateFramebuffer(_texture, 0);
        _buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, _buffer);
        gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)(width * height * sizeof(float)), null, BufferUsageARB.StreamRead);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
    }
}
