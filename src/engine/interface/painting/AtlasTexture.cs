using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Interface;

/// <summary>Many small pictures in one texture array, filled while screens need them. Without a window it only keeps the places.</summary>
internal sealed unsafe class AtlasTexture(int size, int layers, bool isColoured)
{
    private readonly ShelfPacker _packer = new(size, layers);
    private uint _handle;
    private GL? _owner;

    /// <summary>Layers the texture has so far. Most screens need one, and software drawing clears what it gets: all of them cost a start 0.15 s.</summary>
    private int _madeLayers;

    /// <summary>Rises when all places were given up: everyone asks anew.</summary>
    public int Generation { get; private set; } = 1;

    /// <summary>A picture found no room. It is left out of this frame, and the next one starts with an empty atlas.</summary>
    public bool IsFull { get; private set; }

    public uint Handle
    {
        get
        {
            if (!ReferenceEquals(_owner, Gl.Api))
            {
                _owner = Gl.Api;
                _madeLayers = 1;
                _handle = Create(_madeLayers);
            }

            return _handle;
        }
    }

    public void Clear()
    {
        _packer.Clear();
        IsFull = false;
        Generation++;
    }

    public bool TryAdd(int width, int height, void* pixels, int rowBytes, out int x, out int y, out int layer)
    {
        if (!_packer.TryAdd(width, height, out x, out y, out layer))
        {
            IsFull = true;
            return false;
        }

        if (Gl.IsReady)
        {
            Upload(x, y, layer, width, height, pixels, rowBytes);
        }

        return true;
    }

    private void Upload(int x, int y, int layer, int width, int height, void* pixels, int rowBytes)
    {
        GL gl = Gl.Api;
        uint handle = Handle;
        if (layer >= _madeLayers)
        {
            Grow(layer + 1);
            handle = _handle;
        }

        gl.BindTexture(TextureTarget.Texture2DArray, handle);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, isColoured ? rowBytes / 4 : rowBytes);
        gl.TexSubImage3D(TextureTarget.Texture2DArray, 0, x, y, layer, (uint)width, (uint)height, 1, isColoured ? PixelFormat.Rgba : PixelFormat.Red, PixelType.UnsignedByte, pixels);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.BindTexture(TextureTarget.Texture2DArray, 0);
    }

    /// <summary>A larger texture takes over the pictures.</summary>
    private void Grow(int newLayers)
    {
        GL gl = Gl.Api;
        uint old = _handle;
        _handle = Create(newLayers);
        gl.BindTexture(TextureTarget.Texture2DArray, _handle);

        // A canvas in the world may be painted while a camera draws.
        gl.GetInteger(GetPName.ReadFramebufferBinding, out int readBefore);
        uint reader = gl.GenFramebuffer();
        DrawPass.Begin(FramebufferTarget.ReadFramebuffer, reader);
        for (int layer = 0; layer < _madeLayers; layer++)
        {
            gl.FramebufferTextureLayer(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, old, 0, layer);
            gl.CopyTexSubImage3D(TextureTarget.Texture2DArray, 0, 0, 0, layer, 0, 0, (uint)size, (uint)size);
        }

        DrawPass.Begin(FramebufferTarget.ReadFramebuffer, (uint)readBefore);
        gl.DeleteFramebuffer(reader);
        gl.DeleteTexture(old);
        _madeLayers = newLayers;
    }

    private uint Create(int madeLayers)
    {
        GL gl = Gl.Api;
        uint handle = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2DArray, handle);
        gl.TexImage3D(TextureTarget.Texture2DArray, 0, isColoured ? InternalFormat.Rgba8 : InternalFormat.R8, (uint)size, (uint)size, (uint)madeLayers, 0, isColoured ? PixelFormat.Rgba : PixelFormat.Red, PixelType.UnsignedByte, null);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        gl.BindTexture(TextureTarget.Texture2DArray, 0);
        return handle;
    }
}
