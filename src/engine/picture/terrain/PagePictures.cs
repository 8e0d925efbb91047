using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using PixelFormat = Silk.NET.OpenGL.PixelFormat;

namespace Tovan.Terrain;

/// <summary>Colours of nodes, painted by the graphics card with the ground's own shader. What nobody looks at any more gives way.</summary>
internal sealed unsafe class PagePictures(PageArrays tables, int side, int count)
{
    /// <summary>Each half as large as the one before, for slanting looks.</summary>
    private const int Levels = 4;

    private const int FirstUnit = PageArrays.FirstUnit + 3;

    private static readonly int s_coloursId = Material.PropertyId("_PhysicalTexture_0");
    private static readonly int s_slopesId = Material.PropertyId("_PhysicalTexture_1");
    private static readonly int s_away = Material.PropertyId("uAway");

    private readonly Dictionary<long, int> _places = [];
    private readonly long[] _owners = new long[count];
    private readonly long[] _lastUsed = new long[count];
    private readonly List<Node> _wanted = [];
    private readonly PatchInstance _patch = new();
    private readonly DrawQueue _queue = new();
    private readonly DrawQueue _marks = new();
    private uint _colours;
    private uint _slopes;
    private uint _framebuffer;
    private int _generation;

    /// <summary>The same at all quality levels.</summary>
    public static ShaderVariant Variant { get; } = new(GradesInside: false, ShadowTaps: 0, Ground: GroundLook.Painting);

    public int Side => side;

    /// <summary>Nodes painted so far.</summary>
    public int Count { get; private set; }

    /// <summary>The layer of a node's picture; -1 while there is none, but it will come soon.</summary>
    public int Find(Node node)
    {
        if (_places.TryGetValue(node.Hash, out int place))
        {
            _lastUsed[place] = Clock.FrameNumber;
            return place;
        }

        if (!_wanted.Contains(node))
        {
            _wanted.Add(node);
        }

        return -1;
    }

    /// <summary>Paints some of what was asked for. Whoever still wants his asks again.</summary>
    public void PaintWanted(Material material, int most)
    {
        foreach (Node node in _wanted)
        {
            // It may have been joined to others since.
            if (node is { State: NodeState.Branch, Page: not null } && most-- > 0 && FreePlace() is var place and >= 0)
            {
                Paint(node, place, material);
            }
        }

        _wanted.Clear();
    }

    public void Use(ShaderProgram program)
    {
        program.UseTable(s_coloursId, FirstUnit, _colours);
        program.UseTable(s_slopesId, FirstUnit + 1, _slopes);
    }

    public void Release()
    {
        if (_generation != 0 && _generation == Gl.Generation && Gl.IsReady)
        {
            Gl.Api.DeleteTexture(_colours);
            Gl.Api.DeleteTexture(_slopes);
            Gl.Api.DeleteFramebuffer(_framebuffer);
        }

        _generation = 0;
    }

    /// <summary>One that was never used, else the one that was not looked at for longest; -1 when all are in sight.</summary>
    private int FreePlace()
    {
        if (_places.Count < count)
        {
            return _places.Count;
        }

        int oldest = Array.IndexOf(_lastUsed, _lastUsed.Min());
        return _lastUsed[oldest] < Clock.FrameNumber - 1 ? oldest : -1;
    }

    private void Paint(Node node, int place, Material material)
    {
        Prepare();
        if (_places.Count == count)
        {
            _places.Remove(_owners[place]);
        }

        _owners[place] = node.Hash;
        _places[node.Hash] = place;
        _lastUsed[place] = Clock.FrameNumber;
        Count++;

        // As the ground looks at the distance from which this is seen.
        material.SetFloat(s_away, node.Rect.Width * 0.7f * RuntimeVirtualTexture.Reach);
        Lay(node, material);
        FrameUniforms.Upload(From(node.Rect));
        WorldRenderer.SetFlatState();
        WorldRenderer.BindShared();
        GL gl = Gl.Api;
        gl.FrontFace(FrontFaceDirection.CW);
        tables.Use(ShaderProgram.Get(material.Shader, Variant));
        Span<GLEnum> both = [GLEnum.ColorAttachment0, GLEnum.ColorAttachment1];
        for (int level = 0; level < Levels; level++)
        {
            DrawPass.Begin(FramebufferTarget.Framebuffer, _framebuffer);
            gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, _colours, level, place);
            gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment1, _slopes, level, place);
            gl.DrawBuffers(both);
            gl.Viewport(0, 0, (uint)(side >> level), (uint)(side >> level));
            _queue.DrawSolid(Variant);
            gl.Disable(EnableCap.CullFace);
            if (_marks.InstanceCount > 0)
            {
                DrawMarks(gl);
            }
        }
    }

    /// <summary>Its four patches, and the marks on them.</summary>
    private void Lay(Node node, Material material)
    {
        _queue.Clear();
        _patch.Initialize(node, 0);
        Span<Instance> quarters = _queue.AddCopies(PatchMeshProvider.GetMesh(_patch.Resolution), 0, material, node.Children.Length);
        for (int i = 0; i < quarters.Length; i++)
        {
            _patch.Initialize(node, i);
            quarters[i] = _patch.ToInstance(default, 0);
        }

        _queue.Close();
        _queue.Upload();
        _marks.Clear();
        foreach (int mark in node.DecalIndices)
        {
            DecalInstance instance = node.Decals!.Instances[mark];
            if (node.Decals.Templates[instance.Index] is { Mesh: { } mesh, Material: { } colour } && mesh && colour)
            {
                _marks.AddCopies(mesh, 0, colour, 1)[0] = new Instance(instance.Matrix, Vector4.One);
            }
        }

        _marks.Close();
        _marks.Upload();
    }

    /// <summary>Only on the colours, and not on the shadows that lie in their alpha.</summary>
    private void DrawMarks(GL gl)
    {
        gl.DrawBuffers([GLEnum.ColorAttachment0]);
        gl.Enable(EnableCap.Blend);
        gl.ColorMask(true, true, true, false);
        _marks.DrawSolid(default);
        _marks.DrawClear(default);
        gl.ColorMask(true, true, true, true);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
    }

    /// <summary>Seen from straight above.</summary>
    private static FrameUniforms From(Rect place) => new()
    {
        View = new Matrix4x4 { M11 = 2 / place.Width, M32 = 2 / place.Height, M44 = 1 },
        Camera = new Vector4(place.Centre.X, 0, place.Centre.Y, 0),
    };

    private void Prepare()
    {
        if (_generation == Gl.Generation)
        {
            return;
        }

        _generation = Gl.Generation;
        _colours = CreateArray();
        _slopes = CreateArray();
        _framebuffer = Gl.Api.GenFramebuffer();
    }

    private uint CreateArray()
    {
        GL gl = Gl.Api;
        uint handle = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2DArray, handle);
        for (int level = 0; level < Levels; level++)
        {
            gl.TexImage3D(TextureTarget.Texture2DArray, level, (int)InternalFormat.Rgba8, (uint)(side >> level), (uint)(side >> level), (uint)count, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        }

        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMaxLevel, Levels - 1);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMinFilter, (int)(Gl.IsSoftware ? GLEnum.LinearMipmapNearest : GLEnum.LinearMipmapLinear));
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        return handle;
    }
}
