/*
 * Matches patches to the visible leaves in each late frame and gives the rest back to the pool.
 * OnStarted paints the whole terrain once into two textures that all patches share, so patches
 * differ only in place and grid. The tree must know its scale and size by then, and the textures
 * are destroyed with this component.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Keeps one patch for each leaf that the second quadtree sees; all take their colours from two textures of the whole terrain.</summary>
[CallbackOrder(Late = 61)]
public sealed class PatchInstancerNew : Component
{
    private readonly Dictionary<long, PatchInstanceNew> _Patches = [];
    private readonly List<long> _gone = [];
    private TerrainQuadTreeNew _Tree = null!;
    private Texture _colours = null!;
    private Texture _normals = null!;
    private Rect _place;

    /// <summary>Pixels along a side of the whole terrain's textures.</summary>
    public int BakeTextureResolution { get; set; } = 1024;

    public int PatchCount => _Patches.Count;

    protected override void OnStarted()
    {
        _Tree = GetComponent<TerrainQuadTreeNew>()!;
        Vector2 size = _Tree.ScaleWS * _Tree.TerrainSizeTS;
        _place = new Rect(Transform.Position.X, Transform.Position.Z, size.X, size.Y);
        _colours = new Texture(BakeTextureResolution, BakeTextureResolution);
        _normals = new Texture(BakeTextureResolution, BakeTextureResolution);
        // No marks are painted here, which is why the decals may be null.
        PagePainter.Paint(_place, _colours, _normals, null, []);
    }

    protected override void OnLateFrame()
    {
        _gone.Clear();
        foreach (long hash in _Patches.Keys)
        {
            // Leaving the visible set is enough to lose a patch, even if the node still exists.
            if (!_Tree.VisibleLeaveHashes.Contains(hash))
            {
                _gone.Add(hash);
            }
        }

        foreach (long hash in _gone)
        {
            _Patches.Remove(hash, out PatchInstanceNew? patch);
            PatchInstancePoolNew.Instance!.Release(patch!);
        }

        foreach (TerrainNodeNew node in _Tree.VisibleLeaves)
        {
            bool isNew = !_Patches.TryGetValue(node.Hash, out PatchInstanceNew? patch);
            if (isNew)
            {
                _Patches[node.Hash] = patch = CreatePatch(node);
            }

            // Heights are sampled again only for new or updated leaves; the others keep their
            // mesh.
            if (isNew || _Tree.UpdatedVisibleLeaves.Contains(node.Hash))
            {
                int resolution = Math.Min(node.Size, _Tree.MinNodeSizeTS);
                // A patch from the pool may still hold the same grid from another place, so isNew
                // forces the heights to be read again. Below a resolution of 4, GetMesh returns
                // null and the patch's mesh is left unchanged.
                patch!.UpdateHeightMap(PatchMeshProviderNew.Instance!.GetMesh(resolution, node.Transition), resolution, isNew);
            }
        }
    }

    protected override void OnDestroyed()
    {
        DestroyNow(_colours);
        DestroyNow(_normals);
    }

    private PatchInstanceNew CreatePatch(TerrainNodeNew node)
    {
        PatchInstanceNew patch = PatchInstancePoolNew.Instance!.Get();
        // Stand comes before UpdateHeightMap, which reads the patch's position and scale to find
        // the heights.
        patch.Stand(Transform, node.X, node.Y, node.Size, _Tree.OriginTS, _Tree.ScaleWS);
        // The same for each patch: on a terrain 2048 wide the scale is 1 / 2048, so the textures
        // span it exactly once.
        patch.PhysicalTextureST = new Vector4(1 / _place.Width, 1 / _place.Height, _place.X, _place.Y);
        (patch.PhysicalTexture_0, patch.PhysicalTexture_1) = (_colours, _normals);
        patch.UpdateMaterial();
        return patch;
    }
}
