using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>A mesh's copy on the graphics card, ready to be drawn once or for many instances.</summary>
internal sealed unsafe class GpuMesh : IDisposable
{
    private const uint FirstInstanceAttribute = 5;

    private uint _vertexArray;
    private uint _vertexBuffer;
    private uint _indexBuffer;
    private int _version = -1;
    private int _generation;
    private nuint _vertexRoom;
    private nuint _indexRoom;

    /// <summary>A mesh that nobody has any more takes no room on the graphics card either.</summary>
    ~GpuMesh()
    {
        if (_vertexArray != 0)
        {
            MainLoop.Post(Dispose);
        }
    }

    /// <summary>The mesh's own copy, brought up to date.</summary>
    public static GpuMesh Of(Mesh mesh)
    {
        GpuMesh gpu = (GpuMesh)(mesh.DrawnCopy ??= new GpuMesh());
        if (gpu._version != mesh.Version || gpu._generation != Gl.Generation)
        {
            gpu.Upload(mesh);
        }

        return gpu;
    }

    public void DrawInstances(int firstIndex, int indexCount, uint instanceBuffer, int firstInstance, int instanceCount)
    {
        GL gl = Gl.Api;
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instanceBuffer);
        for (uint i = 0; i < 4; i++)
        {
            nint offset = (firstInstance * Instance.Size) + ((int)i * 16);
            gl.VertexAttribPointer(FirstInstanceAttribute + i, 4, VertexAttribPointerType.Float, false, Instance.Size, (void*)offset);
        }

        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)indexCount, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(uint)), (uint)instanceCount);
    }

    public void Dispose()
    {
        if (_vertexArray != 0 && Gl.IsReady && _generation == Gl.Generation)
        {
            Gl.Api.DeleteVertexArray(_vertexArray);
            Gl.Api.DeleteBuffer(_vertexBuffer);
            Gl.Api.DeleteBuffer(_indexBuffer);
        }

        _vertexArray = 0;
        _version = -1;
    }

    private void Upload(Mesh mesh)
    {
        GL gl = Gl.Api;
        if (_vertexArray == 0 || _generation != Gl.Generation)
        {
            Create(gl);
        }

        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertexBuffer);
        fixed (Vertex* vertices = mesh.Vertices)
        {
            Fill(BufferTargetARB.ArrayBuffer, ref _vertexRoom, (nuint)(mesh.VertexCount * Vertex.Size), vertices);
        }

        fixed (uint* indices = mesh.Indices)
        {
            Fill(BufferTargetARB.ElementArrayBuffer, ref _indexRoom, (nuint)(mesh.IndexCount * sizeof(uint)), indices);
        }

        gl.BindVertexArray(0);
        _version = mesh.Version;
    }

    /// <summary>Ribbons change every few frames: their buffers are filled again in place.</summary>
    private static void Fill(BufferTargetARB target, ref nuint room, nuint size, void* data)
    {
        if (size > room)
        {
            Gl.Api.BufferData(target, size, data, BufferUsageARB.StaticDraw);
            room = size;
        }
        else if (size > 0)
        {
            Gl.Api.BufferSubData(target, 0, size, data);
        }
    }

    private void Create(GL gl)
    {
        _generation = Gl.Generation;
        _vertexRoom = _indexRoom = 0;
        _vertexArray = gl.GenVertexArray();
        _vertexBuffer = gl.GenBuffer();
        _indexBuffer = gl.GenBuffer();
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indexBuffer);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertexBuffer);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, Vertex.Size, (void*)0);
        gl.VertexAttribPointer(1, 3, VertexAttribPointerType.Float, false, Vertex.Size, (void*)12);
        gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, Vertex.Size, (void*)24);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, true, Vertex.Size, (void*)32);
        gl.VertexAttribPointer(4, 4, VertexAttribPointerType.UnsignedByte, true, Vertex.Size, (void*)36);
        for (uint i = 0; i < FirstInstanceAttribute + 4; i++)
        {
            gl.EnableVertexAttribArray(i);
            gl.VertexAttribDivisor(i, i < FirstInstanceAttribute ? 0u : 1u);
        }
    }
}
