/*
 * Matches patches to the quadtree's leaves in each late frame, keyed by node hash. Patches of
 * removed nodes go back to the pool first, then known leaves are updated and new ones get a patch.
 * A patch draws its colours and normals from the page of its node or, failing that, of the nearest
 * ancestor with one.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Terrain;

/// <summary>Keeps one patch for each leaf of the quadtree on the same object.</summary>
public sealed class PatchInstancer : Component
{
    private readonly Dictionary<long, PatchInstance> _Patches = [];
    private readonly List<long> _gone = [];
    private TerrainQuadTree _Tree = null!;
    private PatchMeshProvider _Provider = null!;
    private PatchInstancePool _Pool = null!;

    /// <summary>
    /// Reads the provider and the pool once, so both must have been created before this runs.
    /// Children already below this object are destroyed.
    /// </summary>
    protected override void OnStarted()
    {
        _Tree = GetComponent<TerrainQuadTree>()!;
        _Provider = PatchMeshProvider.Instance!;
        _Pool = PatchInstancePool.Instance!;
        foreach (Transform child in Transform.CopyChildren())
        {
            Destroy(child.SceneObject);
        }
    }

    protected override void OnLateFrame()
    {
        _gone.Clear();
        foreach (long hash in _Patches.Keys)
        {
            // A patch is given back only if its hash is listed here while this runs; merely
            // missing from the leaves is not enough.
            if (_Tree.RemovedNodes.Contains(hash))
            {
                _gone.Add(hash);
            }
        }

        // Released after the walk over the keys, so the dictionary does not change while it is
        // read.
        foreach (long hash in _gone)
        {
            _Patches.Remove(hash, out PatchInstance? patch);
            _Pool.Release(patch!);
        }

        foreach (Queue<Node> leaves in _Tree.Leaves.Values)
        {
            foreach (Node node in leaves)
            {
                if (_Patches.TryGetValue(node.Hash, out PatchInstance? patch))
                {
                    UpdateNode(node, patch);
                }
                else if (GetPhysicalTextureIndex(node) is not null)
                {
                    _Patches.Add(node.Hash, CreatePatch(node));
                }
            }
        }
    }

    /// <summary>The nearest node above that has a page, or the node itself.</summary>
    private static Node? GetPhysicalTextureIndex(Node? node)
    {
        // Climbs until a page is found: if node and parent have none but the grandparent does, the
        // grandparent is returned. Past the root the result is null.
        while (node is { PhysicalTextureIndex: Node.UnallocatedIndex })
        {
            node = node.Parent;
        }

        return node;
    }

    private PatchInstance CreatePatch(Node node)
    {
        PatchInstance patch = _Pool.Get();
        patch.Stand(Transform, node.X, node.Y, node.Size, _Tree.OriginTS, _Tree.ScaleWS);
        TakePage(node, patch);
        Lay(node, patch, isNew: true);
        return patch;
    }

    /// <summary>
    /// The grid is offered in every frame, as the transition to neighbours may differ, but the page
    /// is taken again only for updated nodes.
    /// </summary>
    private void UpdateNode(Node node, PatchInstance patch)
    {
        Lay(node, patch, isNew: false);
        if (_Tree.UpdatedNodes.Contains(node.Hash))
        {
            TakePage(node, patch);
        }
    }

    private void Lay(Node node, PatchInstance patch, bool isNew)
    {
        // Small nodes get no more cells than their size: at a patch resolution of 16, size 8 gives
        // 8 and size 64 gives 16.
        int resolution = Math.Min(node.Size, _Tree.PatchResolution);
        patch.UpdateHeightMap(_Provider.GetMesh(resolution, node.Transition), resolution, isNew);
    }

    private void TakePage(Node node, PatchInstance patch)
    {
        if (GetPhysicalTextureIndex(node) is { } owner)
        {
            // Scale and corner are the page owner's, not the node's, so a patch on an ancestor's
            // page shows only its part of it.
            patch.PhysicalTextureST = new Vector4(1 / owner.Rect.Width, 1 / owner.Rect.Height, owner.Rect.X, owner.Rect.Y);
            patch.PhysicalTexture_0 = RuntimeVirtualTexture.Instance!.PhysicalTextures_0[owner.PhysicalTextureIndex];
            patch.PhysicalTexture_1 = RuntimeVirtualTexture.Instance.PhysicalTextures_1[owner.PhysicalTextureIndex];
            patch.UpdateMaterial();
        }
    }
}
