using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>What one view shows, sorted so that equal meshes with equal materials go in one call. Its arrays are kept from frame to frame.</summary>
public sealed class DrawQueue
{
    private readonly InstanceBuffer _instances = new();
    private ulong[] _keys = new ulong[512];
    private Item[] _items = new Item[512];
    private Batch[] _batches = new Batch[256];
    private Batch[] _clearCopies = new Batch[16];
    private int _itemCount;
    private int _batchCount;
    private int _clearCopyCount;
    private int _firstClear;

    /// <summary>Calls that solid and see-through things will take.</summary>
    public int BatchCount => _batchCount;

    public int InstanceCount => _instances.Count;

    /// <summary>In the order in which they are drawn.</summary>
    public ReadOnlySpan<Instance> Instances => _instances.All;

    public void Clear()
    {
        Array.Clear(_items, 0, _itemCount);
        Array.Clear(_batches, 0, _batchCount);
        Array.Clear(_clearCopies, 0, _clearCopyCount);
        _itemCount = 0;
        _batchCount = 0;
        _clearCopyCount = 0;
        _instances.Clear();
    }

    /// <summary>Everything of the scene's mesh renderers that the view sees.</summary>
    public void Gather(SceneView view)
    {
        foreach (MeshRenderer renderer in MeshRenderer.All)
        {
            if (renderer.RenderMask == 0 || renderer.IsHiddenByDetail || (view.IsShadow && !renderer.CastsShadow)
                || (view.LayerMask & (1 << renderer.SceneObject.Layer)) == 0 || !renderer.Mesh || renderer.Mesh.IndexCount == 0)
            {
                continue;
            }

            Bounds box = renderer.Bounds;
            if (!view.Sees(box))
            {
                continue;
            }

            Mesh mesh = renderer.Mesh;
            int level = view.LevelFor(box.Centre, box.Extents.Length(), mesh.Coarser.Length + 1);
            if (level >= 0)
            {
                Add(renderer, level == 0 ? mesh : mesh.Coarser[level - 1], view);
            }
        }
    }

    /// <summary>Many copies of one mesh, already chosen; they count as one call.</summary>
    public Span<Instance> AddCopies(Mesh mesh, int part, Material material, int count)
    {
        Batch batch = new(mesh, mesh.SubMeshes[part], material, _instances.Count, count);
        if (material.Blend == MaterialBlend.Solid)
        {
            AddBatch(batch);
        }
        else
        {
            if (_clearCopyCount == _clearCopies.Length)
            {
                Array.Resize(ref _clearCopies, _clearCopyCount * 2);
            }

            _clearCopies[_clearCopyCount++] = batch;
        }

        return _instances.Take(count);
    }

    /// <summary>Call once all is gathered: sorts, batches and sends the instances to the card.</summary>
    public void Close()
    {
        MemoryExtensions.Sort(_keys.AsSpan(0, _itemCount), _items.AsSpan(0, _itemCount));
        int i = 0;
        while (i < _itemCount && _keys[i] < ClearKey)
        {
            int end = i + 1;
            while (end < _itemCount && _keys[end] == _keys[i])
            {
                end++;
            }

            AddBatch(i, end - i);
            i = end;
        }

        // Copies that are see-through lie on the ground or glow: they go before what has a depth to sort by.
        _firstClear = _batchCount;
        SortClearCopies();
        foreach (ref readonly Batch copies in _clearCopies.AsSpan(0, _clearCopyCount))
        {
            AddBatch(copies);
        }

        for (; i < _itemCount; i++)
        {
            AddBatch(i, 1);
        }
    }

    /// <summary>They are few, and mostly in order. What is alike stays as it came.</summary>
    private void SortClearCopies()
    {
        for (int i = 1; i < _clearCopyCount; i++)
        {
            Batch batch = _clearCopies[i];
            int at = i;
            for (; at > 0 && _clearCopies[at - 1].Material.Order > batch.Material.Order; at--)
            {
                _clearCopies[at] = _clearCopies[at - 1];
            }

            _clearCopies[at] = batch;
        }
    }

    public void Upload() => _instances.Upload();

    public void DrawSolid(ShaderVariant variant) => Draw(0, _firstClear, variant);

    /// <summary>From far to near; expects blending to be on and the depth not to be written.</summary>
    public void DrawClear(ShaderVariant variant) => Draw(_firstClear, _batchCount, variant);

    private const ulong ClearKey = 1ul << 63;
    private const ulong OpensKey = 1ul << 62;

    private void Add(MeshRenderer renderer, Mesh mesh, SceneView view)
    {
        Material?[] materials = renderer.Materials;
        bool opens = renderer.SceneObject.Layer != Layers.CarBody && view.MayHideSubject(renderer.Bounds);
        for (int part = 0; part < mesh.SubMeshCount && materials.Length > 0; part++)
        {
            Material? material = materials[Math.Min(part, materials.Length - 1)];
            if (!material || (view.IsShadow && material.Blend != MaterialBlend.Solid))
            {
                continue;
            }

            if (_itemCount == _items.Length)
            {
                Array.Resize(ref _items, _itemCount * 2);
                Array.Resize(ref _keys, _itemCount * 2);
            }

            _keys[_itemCount] = material.Blend == MaterialBlend.Solid ? SolidKey(material, mesh, part) | (opens ? OpensKey : 0) : KeyOfClear(material, renderer, view);
            _items[_itemCount++] = new Item(renderer, mesh, material, part);
        }
    }

    private static ulong SolidKey(Material material, Mesh mesh, int part) =>
        ((ulong)(material.Id & 0x7FFFFFF) << 32) | ((ulong)(mesh.Id & 0xFFFFFFF) << 4) | (uint)(part & 0xF);

    private static ulong KeyOfClear(Material material, MeshRenderer renderer, SceneView view)
    {
        float depth = Math.Clamp(Vector3.Dot(renderer.Bounds.Centre - view.Eye, view.Forward), 0, 100_000);
        uint farFirst = uint.MaxValue - (uint)(depth * 1000);
        return ClearKey | ((ulong)(byte)(material.Order + 64) << 40) | farFirst;
    }

    private void AddBatch(int firstItem, int count)
    {
        ref readonly Item first = ref _items[firstItem];
        AddBatch(new Batch(first.Mesh, first.Mesh.SubMeshes[first.Part], first.Material, _instances.Count, count, (_keys[firstItem] & (ClearKey | OpensKey)) == OpensKey));
        Span<Instance> instances = _instances.Take(count);
        for (int i = 0; i < count; i++)
        {
            MeshRenderer renderer = _items[firstItem + i].Renderer;
            instances[i] = new Instance(renderer.Transform.LocalToWorld, new Vector4(renderer.LinearTint, renderer.ReceivesShadow ? renderer.SunReach : Instance.NeverShaded));
        }
    }

    private void AddBatch(Batch batch)
    {
        if (_batchCount == _batches.Length)
        {
            Array.Resize(ref _batches, _batchCount * 2);
        }

        _batches[_batchCount++] = batch;
    }

    private void Draw(int from, int to, ShaderVariant variant)
    {
        GL gl = Gl.Api;
        bool isTwoSided = false;
        MaterialBlend blend = MaterialBlend.Clear;
        gl.Enable(EnableCap.CullFace);
        for (int i = from; i < to; i++)
        {
            ref readonly Batch batch = ref _batches[i];
            Material material = batch.Material;
            ShaderProgram.Get(material.Shader, batch.Opens ? variant with { Opens = true } : variant).Use(material);
            if (material.IsTwoSided != isTwoSided)
            {
                isTwoSided = material.IsTwoSided;
                if (isTwoSided)
                {
                    gl.Disable(EnableCap.CullFace);
                }
                else
                {
                    gl.Enable(EnableCap.CullFace);
                }
            }

            if (material.Blend != MaterialBlend.Solid && material.Blend != blend)
            {
                blend = material.Blend;
                gl.BlendFunc(
                    blend == MaterialBlend.Shade ? BlendingFactor.Zero : BlendingFactor.SrcAlpha,
                    blend switch { MaterialBlend.Glow => BlendingFactor.One, MaterialBlend.Shade => BlendingFactor.SrcColor, _ => BlendingFactor.OneMinusSrcAlpha });
            }

            GpuMesh.Of(batch.Mesh).DrawInstances(batch.Run.FirstIndex, batch.Run.IndexCount, _instances.Handle, batch.FirstInstance, batch.Count);
            PictureCounters.Count(batch.Run.IndexCount / 3 * batch.Count);
        }
    }

    private readonly record struct Item(MeshRenderer Renderer, Mesh Mesh, Material Material, int Part);

    private readonly record struct Batch(Mesh Mesh, SubMesh Run, Material Material, int FirstInstance, int Count, bool Opens = false);
}
