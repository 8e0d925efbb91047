using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;
using PixelFormat = Silk.NET.OpenGL.PixelFormat;

namespace Tovan.Engine.Picture;

/// <summary>The ground's tables and its one grid on the graphics card: all squares of a view go in a single call.</summary>
internal sealed unsafe class GroundCard
{
    private const int GridSide = GroundTables.HeightSide + 2;

    private static readonly int s_heightsId = Material.PropertyId("uHeights");
    private static readonly int s_surfaceId = Material.PropertyId("uSurface");
    private static readonly int s_roadsId = Material.PropertyId("uRoads");

    private readonly Vector4[] _squares = new Vector4[GroundSquares.MostSquares];
    private uint _vertexArray;
    private uint _cornerBuffer;
    private uint _indexBuffer;
    private uint _squareBuffer;
    private uint _heights;
    private uint _surface;
    private uint _roads;
    private int _generation;
    private int _indexCount;

    /// <summary>True when all had to be made anew, so that every square must be sent again.</summary>
    public bool Prepare()
    {
        if (_generation == Gl.Generation)
        {
            return false;
        }

        _generation = Gl.Generation;
        _heights = CreateTable(GroundTables.HeightSide, InternalFormat.RG32f, PixelFormat.RG, PixelType.Float, GLEnum.Nearest);
        _surface = CreateTable(GroundTables.Side, InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat, GLEnum.Linear);
        _roads = CreateTable(GroundTables.Side, InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat, GLEnum.Linear);
        CreateGrid();
        return true;
    }

    /// <summary>Gives back some 50 MB of the graphics card.</summary>
    public void Release()
    {
        if (_generation != 0 && _generation == Gl.Generation && Gl.IsReady)
        {
            GL gl = Gl.Api;
            gl.DeleteTexture(_heights);
            gl.DeleteTexture(_surface);
            gl.DeleteTexture(_roads);
            gl.DeleteVertexArray(_vertexArray);
            gl.DeleteBuffer(_cornerBuffer);
            gl.DeleteBuffer(_indexBuffer);
            gl.DeleteBuffer(_squareBuffer);
        }

        _generation = 0;
    }

    public void Upload(int layer, GroundTables tables)
    {
        fixed (float* heights = tables.Heights)
        {
            Fill(_heights, layer, GroundTables.HeightSide, PixelFormat.RG, PixelType.Float, heights);
        }

        fixed (Half* surface = tables.Surface)
        {
            Fill(_surface, layer, GroundTables.Side, PixelFormat.Rgba, PixelType.HalfFloat, surface);
        }

        fixed (Half* roads = tables.Roads)
        {
            Fill(_roads, layer, GroundTables.Side, PixelFormat.Rgba, PixelType.HalfFloat, roads);
        }
    }

    public void Draw(List<GroundSquare> squares, Material material, ShaderVariant variant)
    {
        GL gl = Gl.Api;
        int count = Math.Min(squares.Count, _squares.Length);
        for (int i = 0; i < count; i++)
        {
            GroundSquare square = squares[i];
            _squares[i] = new Vector4(square.West, square.South, square.Size, square.Layer);
        }

        ShaderProgram program = ShaderProgram.Get(material.Shader, variant);
        program.Use(material);

        // Behind the material's own two pictures.
        program.UseTable(s_heightsId, ShaderProgram.FirstMaterialUnit + 2, _heights);
        program.UseTable(s_surfaceId, ShaderProgram.FirstMaterialUnit + 3, _surface);
        program.UseTable(s_roadsId, ShaderProgram.FirstMaterialUnit + 4, _roads);
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _squareBuffer);
        fixed (Vector4* data = _squares)
        {
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(Vector4)), data, BufferUsageARB.StreamDraw);
        }

        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)_indexCount, DrawElementsType.UnsignedShort, null, (uint)count);
        PictureCounters.Count(_indexCount / 3 * count);
    }

    private static uint CreateTable(int side, InternalFormat format, PixelFormat pixel, PixelType type, GLEnum filter)
    {
        GL gl = Gl.Api;
        uint handle = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2DArray, handle);
        gl.TexImage3D(TextureTarget.Texture2DArray, 0, (int)format, (uint)side, (uint)side, GroundSquares.MostSquares, 0, pixel, type, null);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMinFilter, (int)filter);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMagFilter, (int)filter);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        return handle;
    }

    private static void Fill(uint table, int layer, int side, PixelFormat pixel, PixelType type, void* data)
    {
        Gl.Api.BindTexture(TextureTarget.Texture2DArray, table);
        Gl.Api.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.Api.TexSubImage3D(TextureTarget.Texture2DArray, 0, 0, 0, layer, (uint)side, (uint)side, 1, pixel, type, data);
    }

    private void CreateGrid()
    {
        // One ring more than there are heights: the shader lets it hang down and so hides gaps between sizes.
        Vector2[] corners = new Vector2[GridSide * GridSide];
        List<ushort> indices = [];
        for (int row = 0; row < GridSide; row++)
        {
            for (int column = 0; column < GridSide; column++)
            {
                int at = (row * GridSide) + column;
                corners[at] = new Vector2(column - 1, row - 1);
                if (row + 1 < GridSide && column + 1 < GridSide)
                {
                    ushort a = (ushort)at;
                    ushort right = (ushort)(at + 1);
                    ushort far = (ushort)(at + GridSide);
                    ushort across = (ushort)(at + GridSide + 1);
                    indices.AddRange([a, far, right, right, far, across]);
                }
            }
        }

        _indexCount = indices.Count;
        GL gl = Gl.Api;
        _vertexArray = gl.GenVertexArray();
        gl.BindVertexArray(_vertexArray);
        _cornerBuffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _cornerBuffer);
        fixed (Vector2* data = corners)
        {
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(corners.Length * sizeof(Vector2)), data, BufferUsageARB.StaticDraw);
        }

        gl.EnableVertexAttribArray(0);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, 0, null);
        _squareBuffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _squareBuffer);
        gl.EnableVertexAttribArray(1);
        gl.VertexAttribPointer(1, 4, VertexAttribPointerType.Float, false, 0, null);
        gl.VertexAttribDivisor(1, 1);
        _indexBuffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indexBuffer);
        fixed (ushort* data = indices.ToArray())
        {
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indices.Count * sizeof(ushort)), data, BufferUsageARB.StaticDraw);
        }

        gl.BindVertexArray(0);
    }
}
