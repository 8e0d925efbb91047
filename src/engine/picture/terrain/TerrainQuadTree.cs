/*
 * Covers a square terrain with a quadtree whose leaves are the patches. In the late frame
 * FollowSpeed sets the smallest size worth reaching, then Refine drains Leaves through Visit,
 * which splits a node, merges its parent or passes the node on to NextLeaves. The two sets swap
 * after each pass until a pass changes nothing, and then each leaf learns where its neighbours are
 * coarser. Nodes and corners sit in static stores that trees share, so a tree has to give its
 * nodes back through RemoveNode. Initialize must run first, with Bounds set.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Divides the terrain into patches, small near the camera and large far away, one step for each node in a pass.</summary>
[CallbackOrder(Late = 60)]
public sealed class TerrainQuadTree : Component
{
    /// <summary>Nodes that all trees share. The highest quality level takes up to 1,030.</summary>
    public const int SharedNodeCount = 2048;

    /// <summary>Metres a second at which the smallest patches grow by their own size.</summary>
    private const float SpeedForOneSize = 3;

    /// <summary>Metres a second; beyond that it has jumped, and what it sees now must be fine at once.</summary>
    private const float FastestCamera = 200;

    /// <summary>
    /// Applied once a frame, not per second: after a fast run the limit falls from 8 to 2 samples
    /// in 55 frames.
    /// </summary>
    private const float SpeedFadePerFrame = 0.975f;

    /// <summary>Enough to get from the whole terrain to the smallest patches.</summary>
    private const int MostPasses = 14;

    /// <summary>
    /// CreateNode borrows from here and only RemoveNode gives back; a node dropped without it is
    /// lost to the other trees too.
    /// </summary>
    private static readonly Queue<Node> SharedNodeQueue = new(Enumerable.Range(0, SharedNodeCount).Select(static _ => new Node()));
    /// <summary>
    /// Entries are removed by corner alone, so two trees must not cover the same samples; OriginTS
    /// keeps them apart.
    /// </summary>
    private static readonly PatchCorners SharedNeighborDictionary = new();
    private static bool s_hasToldOfNodes;

    /// <summary>
    /// Runs from large to small, an order that Refine depends on.
    /// </summary>
    private readonly List<int> _sizes = [];
    private RuntimeVirtualTexture? _RVT;
    private bool _hasChanged;
    private Vector3 _CameraPosition;
    private Vector3 _lastCameraPosition;
    private Frustum _CameraFrustumPlanes;
    /// <summary>
    /// Counts passes, not frames. Nodes are stamped with it, and 0 means that no pass has run yet.
    /// </summary>
    private int _FrameIndex;
    private int _PatchTransitionThreshold;
    private float _ScaledMinNodeSize;

    /// <summary>Multiplies all expected areas: above 1 the terrain is coarser.</summary>
    public static float GlobleExpectedAreaScale { get; set; } = 1;

    /// <summary>How much a fast camera coarsens the terrain; 0 not at all.</summary>
    public static float CameraSpeedFactorScale { get; set; } = 1;

    /// <summary>
    /// While it returns null, the tree stays as it is.
    /// </summary>
    public static Func<Camera?> GetCamera { get; set; } = GetMainCamera;

    /// <summary>
    /// Read once, by Initialize: patches smaller than half of it are never stitched.
    /// </summary>
    public int PatchResolution { get; set; }

    /// <summary>
    /// Needed before Initialize, because CreateNode reads it for every node, the root included.
    /// </summary>
    public PatchBounds? Bounds { get; set; }

    /// <summary>Marks on the ground, if there are any.</summary>
    public PatchDecals? Decals { get; set; }

    /// <summary>
    /// At least 1: the halving in Initialize reaches 0, and with a limit of 0 it would never end.
    /// </summary>
    public int MinNodeSizeTS { get; set; } = 2;

    public int MaxNodeSizeTS { get; set; } = 1024;

    public (int X, int Y) OriginTS { get; set; }

    /// <summary>
    /// Must be one of the sizes got by halving MaxNodeSizeTS: with 1024 down to 2, 512 works, while
    /// 1000 or 2048 makes CreateRoot throw.
    /// </summary>
    public int TerrainSizeTS { get; set; } = 1024;

    /// <summary>
    /// Acts on the squared distance, so 4 halves the distance at which a node divides.
    /// </summary>
    public float ExpectedSizeScale { get; set; } = 1;

    /// <summary>Where the search for neighbours ends; the upper limit itself lies outside.</summary>
    public (int X, int Y) WorldMin { get; set; }

    public (int X, int Y) WorldMax { get; set; }

    /// <summary>Metres from one sample to the next.</summary>
    public Vector2 ScaleWS { get; set; } = Vector2.One;

    public Vector3 OriginWS { get; private set; }

    public Node? Root { get; private set; }

    /// <summary>The patches, by size.</summary>
    public Dictionary<int, Queue<Node>> Leaves { get; private set; } = [];

    /// <summary>
    /// Empty between calls of Refine. It trades places with Leaves in every pass, so a kept
    /// reference to either goes stale.
    /// </summary>
    public Dictionary<int, Queue<Node>> NextLeaves { get; private set; } = [];

    /// <summary>Nodes that are no leaves any more, until the patches have followed.</summary>
    public HashSet<long> RemovedNodes { get; } = [];

    public static Camera? GetMainCamera() => Camera.Main ?? Camera.All.FirstOrDefault();

    public void Initialize()
    {
        // Clear comes here too; going on would list each size twice and leave the old root's nodes
        // borrowed.
        if (Root is not null)
        {
            return;
        }

        _RVT = GetComponent<RuntimeVirtualTexture>() ?? RuntimeVirtualTexture.Instance;
        OriginWS = Transform.Position;
        // Bounds and marks are brought up to date before CreateRoot, whose node reads both.
        if (Bounds)
        {
            Bounds.Update();
        }

        Decals?.Update();
        _FrameIndex = 0;
        _PatchTransitionThreshold = PatchResolution / 2;
        for (int size = MaxNodeSizeTS; size >= MinNodeSizeTS; size /= 2)
        {
            _sizes.Add(size);
            Leaves[size] = new Queue<Node>();
            NextLeaves[size] = new Queue<Node>();
        }

        CreateRoot();
    }

    /// <summary>Divides what is near and joins what is far, as seen from the camera.</summary>
    /// <remarks>It goes on until nothing changes: where a frame lasts long, whoever turns round would else look at coarse land for a while.</remarks>
    public void Refine()
    {
        if (GetCamera() is not { } camera || Root is null)
        {
            return;
        }

        _CameraPosition = camera.Transform.Position;
        _CameraFrustumPlanes = camera.Frustum;
        OriginWS = Transform.Position;
        // A pass moves a branch by one step: from 1024 to 2 takes nine, and a tenth finds nothing
        // to change.
        for (int i = 0; i < MostPasses; i++)
        {
            _hasChanged = false;
            _FrameIndex++;
            // Large sizes go first, so when a parent merges, its descendants are still waiting in
            // Leaves and none has reached NextLeaves, where it would survive its own removal.
            foreach (int size in _sizes)
            {
                while (Leaves[size].TryDequeue(out Node? node))
                {
                    Visit(node);
                }
            }

            (Leaves, NextLeaves) = (NextLeaves, Leaves);
            if (!_hasChanged)
            {
                break;
            }
        }

        UpdateTransitions();
    }

    /// <summary>Begins anew with one patch; all pages go back.</summary>
    public void Clear()
    {
        Initialize();
        RemoveNode(Root!);
        // RemoveNode does not take nodes out of these queues; left there, they would be visited
        // after going back to the store.
        foreach (int size in _sizes)
        {
            Leaves[size].Clear();
        }

        CreateRoot();
    }

    protected override void OnStarted() => Initialize();

    /// <summary>After the camera has found its place.</summary>
    protected override void OnLateFrame()
    {
        if (GetCamera() is { } camera)
        {
            FollowSpeed(camera.Transform.Position);
            Refine();
        }
    }

    protected override void OnDestroyed()
    {
        if (Root is not null)
        {
            RemoveNode(Root);
            Root = null;
        }
    }

    private void FollowSpeed(Vector3 place)
    {
        // Before the first pass there is no earlier place to measure from, and a halted clock
        // would divide by zero.
        float speed = _FrameIndex == 0 || Clock.DeltaTime <= 0 ? 0 : Vector3.Distance(place, _lastCameraPosition) / Clock.DeltaTime;
        _lastCameraPosition = place;
        speed = speed > FastestCamera ? 0 : speed;
        // At 12 metres a second and a smallest size of 2 this gives 12 / 3 * 2 = 8. The lower
        // limit of 1 keeps the result from falling below MinNodeSizeTS, for which Split would find
        // no queue.
        float target = Math.Clamp(speed * CameraSpeedFactorScale / SpeedForOneSize, 1, MaxNodeSizeTS) * MinNodeSizeTS;
        // Rises at once but sinks slowly, so a short stop does not refine everything.
        _ScaledMinNodeSize = MathF.Max(SpeedFadePerFrame * _ScaledMinNodeSize, target);
    }

    private void CreateRoot()
    {
        if (!Leaves.TryGetValue(TerrainSizeTS, out Queue<Node>? queue))
        {
            throw new InvalidOperationException($"A terrain of {TerrainSizeTS} samples does not divide into patches of {MinNodeSizeTS} to {MaxNodeSizeTS}.");
        }

        Root = CreateNode(TerrainSizeTS, OriginTS.X, OriginTS.Y, null);
        queue.Enqueue(Root);
        AllocatePhysicalTexture(Root);
    }

    private Node CreateNode(int size, int x, int y, Node? parent)
    {
        // Throws when the store is empty, which is why Visit asks HasNodesFor before a split.
        Node node = SharedNodeQueue.Dequeue();
        node.Size = size;
        node.Area = size * size;
        (node.X, node.Y) = (x, y);
        node.Hash = Node.GetHash(size, x, y);
        node.Parent = parent;
        node.State = NodeState.Leaf;
        // No pass has this number, so a reused node does not pass for one already visited.
        node.FrameIndex = -1;
        node.Page = null;
        node.Transition = default;
        node.Bounds = Bounds!.GetBounds(x, y, size, OriginTS, OriginWS, ScaleWS);
        Vector3 low = node.Bounds.Min;
        // Seen from above: the rectangle's Y is the world's Z.
        node.Rect = new Rect(low.X, low.Z, node.Bounds.Extents.X * 2, node.Bounds.Extents.Z * 2);
        SharedNeighborDictionary.Add(x, y, size);
        FindDecals(node);
        return node;
    }

    private void FindDecals(Node node)
    {
        node.Decals = Decals;
        node.DecalIndices.Clear();
        // A child tests only the marks that touch its parent; the root tests them all. Rectangles
        // that merely share an edge do not count.
        for (int i = 0; i < (node.Parent?.DecalIndices.Count ?? Decals?.Instances.Length ?? 0); i++)
        {
            int index = node.Parent?.DecalIndices[i] ?? i;
            Rect mark = Decals!.Instances[index].Rect;
            if (node.Rect.X < mark.X + mark.Width && mark.X < node.Rect.X + node.Rect.Width && node.Rect.Y < mark.Y + mark.Height && mark.Y < node.Rect.Y + node.Rect.Height)
            {
                node.DecalIndices.Add(index);
            }
        }
    }

    private void Visit(Node node)
    {
        if (node.FrameIndex == _FrameIndex)
        {
            // Removed meanwhile.
            return;
        }

        node.FrameIndex = _FrameIndex;
        // The first leaf among the children decides for all; the stamp spares its siblings the
        // same question in this pass.
        if (node.Parent is { } parent && parent.FrameIndex != _FrameIndex)
        {
            parent.FrameIndex = _FrameIndex;
            if (GetExpectedArea(parent) > parent.Area && parent.Size <= MaxNodeSizeTS)
            {
                Merge(parent);
                return;
            }
        }

        if (GetExpectedArea(node) <= node.Area)
        {
            if (node.PhysicalTextureIndex == Node.UnallocatedIndex && !AllocatePhysicalTexture(node))
            {
                // It asks again in the next frame.
            }
            else if (_ScaledMinNodeSize < node.Size && _CameraFrustumPlanes.Sees(node.Bounds) && HasNodesFor(node))
            {
                // By now the node has a page, perhaps only since the condition above, and it keeps
                // it as a branch.
                Split(node);
                return;
            }
        }
        else if (node.Size != MaxNodeSizeTS && node.PhysicalTextureIndex != Node.UnallocatedIndex)
        {
            CollectPhysicalTexture(node);
        }

        NextLeaves[node.Size].Enqueue(node);
    }

    private static bool HasNodesFor(Node node)
    {
        // All children or none: a node is never partly divided.
        if (SharedNodeQueue.Count >= node.Children.Length)
        {
            return true;
        }

        if (!s_hasToldOfNodes)
        {
            s_hasToldOfNodes = true;
            Log.Error($"The terrain needs more than its {SharedNodeCount} nodes: some of it stays coarse.");
        }

        return false;
    }

    /// <summary>A node wants to be divided while this is not above its own area.</summary>
    private float GetExpectedArea(Node node)
    {
        // Distance to the box, not to its centre, and zero inside. With both scales at 1, a node
        // of 64 wants to divide up to 64 metres away.
        Vector3 away = Vector3.Max(Vector3.Zero, Vector3.Abs(_CameraPosition - node.Bounds.Centre) - node.Bounds.Extents);
        return away.LengthSquared() * ExpectedSizeScale * GlobleExpectedAreaScale;
    }

    private void Split(Node node)
    {
        _hasChanged = true;
        int half = node.Size / 2;
        for (int i = 0; i < node.Children.Length; i++)
        {
            // With a half of 8 the offsets are (0, 0), (8, 0), (0, 8) and (8, 8); the first child
            // takes over its parent's corner.
            Node child = CreateNode(half, node.X + (i % 2 * half), node.Y + (i / 2 * half), node);
            node.Children[i] = child;
            NextLeaves[half].Enqueue(child);
        }

        node.State = NodeState.Branch;
        // Nothing here takes the hash out again, even if Merge soon makes this node a leaf.
        RemovedNodes.Add(node.Hash);
    }

    private void Merge(Node node)
    {
        _hasChanged = true;
        RemoveChildren(node);
        if (node.PhysicalTextureIndex == Node.UnallocatedIndex)
        {
            AllocatePhysicalTexture(node);
        }

        node.State = NodeState.Leaf;
        NextLeaves[node.Size].Enqueue(node);
        // Has to follow RemoveChildren, which deleted this corner along with the first child.
        SharedNeighborDictionary.Add(node.X, node.Y, node.Size);
    }

    private void RemoveChildren(Node node)
    {
        foreach (Node? child in node.Children)
        {
            RemoveNode(child!);
        }

        Array.Clear(node.Children);
    }

    private void RemoveNode(Node node)
    {
        RemovedNodes.Add(node.Hash);
        if (node.State == NodeState.Branch)
        {
            RemoveChildren(node);
        }

        if (node.PhysicalTextureIndex != Node.UnallocatedIndex)
        {
            CollectPhysicalTexture(node);
        }

        // The node may still wait in Leaves; the stamp makes Visit pass over it.
        node.FrameIndex = _FrameIndex;
        SharedNodeQueue.Enqueue(node);
        SharedNeighborDictionary.Remove(node.X, node.Y);
    }

    /// <summary>
    /// False without a virtual texture, and Visit does not split a node that has no page.
    /// </summary>
    private bool AllocatePhysicalTexture(Node node) => _RVT && _RVT.AllocatePhysicalTexture(node);

    private void CollectPhysicalTexture(Node node)
    {
        if (_RVT)
        {
            _RVT.CollectPhysicalTexture(node);
        }
    }

    private void UpdateTransitions()
    {
        foreach (int size in _sizes)
        {
            foreach (Node node in Leaves[size])
            {
                // Done after the last pass, since any split or merge can change a neighbour's
                // size.
                node.Transition = size < _PatchTransitionThreshold ? default : new Transition(TransitionOf(node, isAlongX: true), TransitionOf(node, isAlongX: false));
            }
        }
    }

    private TransitionDirection TransitionOf(Node node, bool isAlongX)
    {
        int low = isAlongX ? WorldMin.X : WorldMin.Y;
        int high = isAlongX ? WorldMax.X : WorldMax.Y;
        TransitionDirection before = Compare(node, SharedNeighborDictionary.SizeBeside(node.X, node.Y, node.Size, isAlongX, -1, low, high), TransitionDirection.Negative, TransitionDirection.Negative2);
        TransitionDirection after = Compare(node, SharedNeighborDictionary.SizeBeside(node.X, node.Y, node.Size, isAlongX, 1, low, high), TransitionDirection.Positive, TransitionDirection.Positive2);
        // One side for each axis: if both neighbours are coarser, the positive one wins.
        return after != TransitionDirection.None ? after : before;
    }

    /// <summary>
    /// With a threshold of 8, a patch of 16 beside 32 is coarser and beside 64 much coarser, while
    /// a patch of 8 ignores 16 and reports 32 as coarser.
    /// </summary>
    private TransitionDirection Compare(Node node, int size, TransitionDirection coarser, TransitionDirection muchCoarser) =>
        node.Size > _PatchTransitionThreshold
            ? size > 2 * node.Size ? muchCoarser : size > node.Size ? coarser : TransitionDirection.None
            : size > 2 * node.Size ? coarser : TransitionDirection.None;
}
