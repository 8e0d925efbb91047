/*
 * Keeps a quadtree over the terrain, refines or coarsens it each late frame by the camera's
 * distance, and lists the leaves in view. Visit splits, merges or collects one node and queues the
 * children of a branch. Transitions are worked out only when that queue is empty, because they
 * depend on the final sizes of the neighbours. The node pool and the dictionary of leaf corners
 * are static, so all instances share them. Bounds must be set before the component starts.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>A simpler quadtree: each frame it walks down from the root, and only what the camera sees becomes a patch.</summary>
[CallbackOrder(Late = 60)]
public sealed class TerrainQuadTreeNew : Component
{
    public const int SharedNodeCount = 256;

    private const int SmallestBaked = 128;

    private static readonly Queue<TerrainNodeNew> SharedNodeQueue = new(Enumerable.Range(0, SharedNodeCount).Select(static _ => new TerrainNodeNew()));

    private static readonly PatchCorners SharedNeighborDictionary = new();

    private readonly Queue<TerrainNodeNew> _toVisit = new();
    private Vector3 _CameraPosition;

    public static Func<Camera?> GetCamera { get; set; } = TerrainQuadTree.GetMainCamera;

    /// <summary>The patches stay as they are, so that one can look at them from elsewhere.</summary>
    public bool Frozen { get; set; }

    public PatchBounds? Bounds { get; set; }

    public int MinNodeSizeTS { get; set; } = 32;

    public int MaxNodeSizeTS { get; set; } = 1024;

    public (int X, int Y) OriginTS { get; set; }

    public int TerrainSizeTS { get; set; } = 1024;

    public float ExpectedSizeScale { get; set; } = 1;

    /// <summary>Where the search for neighbours ends; the upper limit itself lies outside.</summary>
    public (int X, int Y) WorldMin { get; set; }

    public (int X, int Y) WorldMax { get; set; }

    public Vector2 ScaleWS { get; set; } = Vector2.One;

    public Vector3 OriginWS { get; private set; }

    public TerrainNodeNew? Root { get; private set; }

    public List<TerrainNodeNew> VisibleLeaves { get; } = [];

    public HashSet<long> VisibleLeaveHashes { get; } = [];

    public HashSet<long> UpdatedVisibleLeaves { get; } = [];

    protected override void OnStarted()
    {
        OriginWS = Transform.Position;
        Bounds!.Update();
        // Comes last, because CreateNode reads OriginWS and the updated bounds to place the root's
        // box.
        Root = CreateNode(TerrainSizeTS, OriginTS.X, OriginTS.Y);
    }

    protected override void OnLateFrame()
    {
        if (Frozen || Root is null || GetCamera() is not { } camera)
        {
            return;
        }

        _CameraPosition = camera.Transform.Position;
        Frustum frustum = camera.Frustum;
        VisibleLeaves.Clear();
        VisibleLeaveHashes.Clear();
        UpdatedVisibleLeaves.Clear();
        _toVisit.Enqueue(Root);
        while (_toVisit.TryDequeue(out TerrainNodeNew? node))
        {
            Visit(node, frustum);
        }

        foreach (TerrainNodeNew node in VisibleLeaves)
        {
            Transition now = new(TransitionOf(node, isAlongX: true), TransitionOf(node, isAlongX: false));
            if (node.Transition != now)
            {
                node.Transition = now;
                UpdatedVisibleLeaves.Add(node.Hash);
            }
        }
    }

    protected override void OnDestroyed()
    {
        // The pool and the corners outlive this component, so the whole tree has to be given back
        // here.
        if (Root is not null)
        {
            RemoveNode(Root);
            Root = null;
        }
    }

    private void Visit(TerrainNodeNew node, in Frustum frustum)
    {
        if (!node.IsInFrustum(frustum))
        {
            // Folding up an unseen subtree gives its nodes back to the pool, where squares in view
            // can use them.
            Merge(node);
            return;
        }

        // Compares a squared distance with an area: at an ExpectedSizeScale of 1, a square of 256
        // has area 65536 and is near while the camera is at most 256 from its box.
        bool isNear = GetExpectedArea(node) <= node.Area;
        // A split takes four nodes at once. With fewer in the pool the leaf stays coarse, since
        // Dequeue throws on an empty queue.
        if (node.State == NodeState.Leaf && isNear && node.Size > MinNodeSizeTS && SharedNodeQueue.Count >= node.Children.Length)
        {
            Split(node);
        }
        else if (node.State == NodeState.Branch && !isNear)
        {
            Merge(node);
        }

        if (node.State == NodeState.Branch)
        {
            foreach (TerrainNodeNew? child in node.Children)
            {
                // Children made just now are visited in the same frame, so the tree can go down
                // several levels at once.
                _toVisit.Enqueue(child!);
            }

            return;
        }

        // New nodes begin with false, so a leaf of 128 or more is reported as updated when first
        // collected, and not again for this until the node is reused.
        if (node.UseBakedMaterial != node.Size >= SmallestBaked)
        {
            node.UseBakedMaterial = !node.UseBakedMaterial;
            UpdatedVisibleLeaves.Add(node.Hash);
        }

        VisibleLeaves.Add(node);
        VisibleLeaveHashes.Add(node.Hash);
    }

    /// <summary>A coarser neighbour on the lower side counts before one on the upper side.</summary>
    private TransitionDirection TransitionOf(TerrainNodeNew node, bool isAlongX)
    {
        int low = isAlongX ? WorldMin.X : WorldMin.Y;
        int high = isAlongX ? WorldMax.X : WorldMax.Y;
        int before = SharedNeighborDictionary.SizeBeside(node.X, node.Y, node.Size, isAlongX, -1, low, high);
        if (before > node.Size)
        {
            // For a node of 32, a neighbour of 64 gives Negative and one of 128 gives Negative2.
            return before > 2 * node.Size ? TransitionDirection.Negative2 : TransitionDirection.Negative;
        }

        int after = SharedNeighborDictionary.SizeBeside(node.X, node.Y, node.Size, isAlongX, 1, low, high);
        return after > 2 * node.Size ? TransitionDirection.Positive2 : after > node.Size ? TransitionDirection.Positive : TransitionDirection.None;
    }

    /// <summary>
    /// The squared distance from the camera to the nearest point of the box, scaled. An axis on
    /// which the camera lies within the box adds 0, so inside the box the result is 0.
    /// </summary>
    private float GetExpectedArea(TerrainNodeNew node) =>
        Vector3.Max(Vector3.Zero, Vector3.Abs(_CameraPosition - node.Bounds.Centre) - node.Bounds.Extents).LengthSquared() * ExpectedSizeScale;

    private TerrainNodeNew CreateNode(int size, int x, int y)
    {
        // A pooled node still carries its former values, so they are set anew here. Children needs
        // no reset, as Merge empties it before a node goes back.
        TerrainNodeNew node = SharedNodeQueue.Dequeue();
        (node.Size, node.Area, node.X, node.Y) = (size, size * size, x, y);
        node.Hash = Node.GetHash(size, x, y);
        node.State = NodeState.Leaf;
        node.UseBakedMaterial = false;
        node.Transition = default;
        SharedNeighborDictionary.Add(x, y, size);
        node.Bounds = Bounds!.GetBounds(x, y, size, OriginTS, OriginWS, ScaleWS);
        return node;
    }

    private void Split(TerrainNodeNew node)
    {
        int half = node.Size / 2;
        for (int i = 0; i < node.Children.Length; i++)
        {
            // The remainder picks the column and the quotient the row: a root of 1024 at (0, 0)
            // gets children at (0, 0), (512, 0), (0, 512) and (512, 512).
            node.Children[i] = CreateNode(half, node.X + (i % 2 * half), node.Y + (i / 2 * half));
        }

        node.State = NodeState.Branch;
    }

    private static void Merge(TerrainNodeNew node)
    {
        if (node.State != NodeState.Branch)
        {
            return;
        }

        for (int i = 0; i < node.Children.Length; i++)
        {
            RemoveNode(node.Children[i]!);
            node.Children[i] = null;
        }

        node.State = NodeState.Leaf;
        // The first child has the same corner as its parent, and RemoveNode has just taken that
        // corner out, so the parent's size must be entered after the loop.
        SharedNeighborDictionary.Add(node.X, node.Y, node.Size);
    }

    private static void RemoveNode(TerrainNodeNew node)
    {
        // Merge calls back into this method for each child, so all descendants return to the pool
        // before the node itself. On a leaf it does nothing.
        Merge(node);
        SharedNeighborDictionary.Remove(node.X, node.Y);
        SharedNodeQueue.Enqueue(node);
    }
}
