using System.Globalization;
using System.Text;
using Tovan.Core;
using Tovan.Core.BVH;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.PerformanceMoniter;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.Vantorra.LogicDefines.Interfaces;
using SceneObject = Tovan.Engine.SceneObject;

namespace Tovan.HizCulling;

/// <summary>Hides streamed things that lie behind hills and houses: it compares their boxes with the depth of an earlier picture.</summary>
public sealed class HiZCullManagerV2 : BaseModule, IHiZCullManager
{
    private const string PyramidShader = "Assets/Vantorra/BundleResources/Shaders/BuildHiZBuffer.shader";

    /// <summary>Things whose boxes are taken in one frame while a map is prepared.</summary>
    private const int ObjectsPerFrame = 64;

    /// <summary>What stands for a thing's ruins until it breaks.</summary>
    private const string Broken = "_broken";

    private readonly Dictionary<int, (SceneObject Thing, List<MeshRenderer> Renderers)> _sceneObjects = [];
    private readonly Dictionary<int, (SceneObject Thing, IHiZCulled Levels)> _sceneDistLODs = [];
    private readonly Dictionary<int, bool> _lastHiZCulled = [];
    private readonly StringBuilder _stringBuilder = new();
    private readonly List<int> _inView = [];
    private readonly List<int> _occludees = [];
    private readonly HiZCull _cullFeature = new();
    private readonly HiZDepthGenerater _depthFeature = new();
    private IAssetsManager _assetsManager = null!;
    private IPerformanceManager _performanceManager = null!;
    private IEventManager _eventManager = null!;
    private CancellationTokenSource? _prepareMapDataCTS;
    private LinearBVH? _bvh;
    private DepthReadBack? _depth;
    private Matrix4 _vps;
    private float[] _pyramid = [];
    private Bounds[] _boxes = [];
    private bool[] _results = [];
    private List<(int Width, int Height)> _mipLevelSize = [];
    private bool _isInRequest;
    private bool _isEnabled;

    public bool IsReady { get; private set; }

    public bool IsCreateHiZRT { get; private set; }

    public DepthReadBack? HiZDepthTexture => _depth;

    public int FrameNo { get; set; }

    public bool IsEnabled
    {
        get => _isEnabled;
        set
        {
            if (!value)
            {
                foreach ((int id, bool isCulled) in _lastHiZCulled)
                {
                    if (isCulled)
                    {
                        Show(id, isCulled: false);
                    }
                }
            }

            _lastHiZCulled.Clear();
            _isEnabled = value;
            WorldRenderer.KeepsDepth = value && IsReady;
        }
    }

    public override string GetModuleName() => "HiZCullManager";

    public override void OnRegister(ICore core) => core.RegisterInterface<IHiZCullManager, HiZCullManagerV2>(this);

    public override void AfterInitialize(ICore core)
    {
        _assetsManager = core.GetModule<IAssetsManager>()!;
        _performanceManager = core.GetModule<IPerformanceManager>()!;
        _eventManager = Kernel.Event;
    }

    public override async GameTask<TvException?> Start(ICore core)
    {
        if (await _assetsManager.LoadAsync<TextAsset>(PyramidShader) is null)
        {
            return new TvException("找不到HiZShader");
        }

        _isEnabled = core.GetModule<ISettings>()?.IsHizCulling() == true;
        _eventManager.AddListener(CoreEvent.OnSceneObjLoaded, OnSceneObjLoaded);
        _eventManager.AddListener(CoreEvent.OnSceneObjReturnToPool, OnSceneObjReturnToPool);
        _cullFeature.Create();
        _depthFeature.Create();
        return null;
    }

    public override void Shut(ICore core)
    {
        _eventManager.RemoveListener(CoreEvent.OnSceneObjLoaded, OnSceneObjLoaded);
        _eventManager.RemoveListener(CoreEvent.OnSceneObjReturnToPool, OnSceneObjReturnToPool);
        _cullFeature.Remove();
        _depthFeature.Remove();
        ClearMapData();
    }

    public async GameTask<bool> PrepareMapData(string dataFileRootPath, (int X, int Z) worldSize, int[] zones, string[] assetNameFormats, Action<float>? progress)
    {
        _prepareMapDataCTS = new CancellationTokenSource();
        CancellationToken token = _prepareMapDataCTS.Token;
        IsReady = false;
        try
        {
            float done = 0;
            float share = 0.9f / Math.Max(1, zones.Length);
            List<BVHObject> boxes = [];
            for (int i = 0; i < zones.Length; i++)
            {
                await ReadZones(dataFileRootPath, worldSize, zones[i], assetNameFormats[i], boxes, token);
                done += share;
                progress?.Invoke(done);
            }

            _bvh?.Dispose();
            _bvh = new LinearBVH(boxes, MortonCodeType.Bit32_3D);
            await _bvh.BuildAsync(token);
            progress?.Invoke(done + 0.1f);
            IsReady = true;
            WorldRenderer.KeepsDepth = _isEnabled;
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }

    public void ClearMapData()
    {
        _prepareMapDataCTS?.Cancel();
        _depth?.Dispose();
        _depth = null;
        _mipLevelSize = [];
        IsReady = false;
        IsCreateHiZRT = false;
        _isInRequest = false;
        WorldRenderer.KeepsDepth = false;
        _bvh?.Dispose();
        _bvh = null;
        _sceneObjects.Clear();
        _sceneDistLODs.Clear();
        _lastHiZCulled.Clear();
    }

    public void ExecuteDepthGenerate(Camera camera)
    {
        if (!_isEnabled)
        {
            return;
        }

        CreateHiZDepthRT((int)camera.PixelSize.X, (int)camera.PixelSize.Y);
        if (!_isInRequest && _depth!.Begin(camera))
        {
            // The boxes in view belong to this very picture.
            _vps = Matrix4.FromNumerics(camera.ViewProjection);
            _isInRequest = true;
            TakeOccludees(camera);
        }
    }

    public void ExecuteCull(Camera camera)
    {
        if (_isEnabled && _isInRequest && _depth!.TryTake(_pyramid))
        {
            BuildPyramid();
            Cull();
            _isInRequest = false;
        }
    }

    private async GameTask ReadZones(string folder, (int X, int Z) worldSize, int size, string format, List<BVHObject> boxes, CancellationToken token)
    {
        int rows = (int)MathF.Ceiling((float)worldSize.Z / size);
        int columns = worldSize.X / size;

        // All are asked for at once: one after the other would take two frames for each of a thousand files.
        List<TextAsset?> files = [];
        for (int row = -(rows / 2); row < (rows / 2) + (rows % 2); row++)
        {
            for (int column = -(columns / 2); column < (columns / 2) + (columns % 2); column++)
            {
                string path = GetZoneAssetFullPath(folder, column, row, format);
                if (_assetsManager.CheckLocationValid(path))
                {
                    int place = files.Count;
                    files.Add(null);
                    _performanceManager.LoadWithCallback<TextAsset>(path, asset => files[place] = asset);
                }
            }
        }

        int taken = 0;
        for (int i = 0; i < files.Count; i++)
        {
            while (!files[i])
            {
                await GameTask.NextFrame(token);
            }

            SceneObjectBunch bunch = SceneFiles.Read<SceneObjectBunch>(files[i]!.Bytes);
            _assetsManager.ReleaseAsset(files[i]);
            foreach (SceneObjectSystem.Proto.SceneObject? thing in bunch.SceneObjectList!)
            {
                boxes.Add(new BVHAABBObject(thing!.AABBCenter - thing.AABBExtents, thing.AABBCenter + thing.AABBExtents) { IdInScene = thing.IdInScene });
                if (++taken == ObjectsPerFrame)
                {
                    taken = 0;
                    await GameTask.NextFrame(token);
                }
            }
        }
    }

    private string GetZoneAssetFullPath(string folder, int col, int row, string format) =>
        _stringBuilder.Clear().Append(folder).Append('/').AppendFormat(CultureInfo.InvariantCulture, format, col, row).ToString();

    private void CreateHiZDepthRT(int screenWidth, int screenHeight)
    {
        if (IsCreateHiZRT)
        {
            return;
        }

        (int width, int height) = (Math.Max(1, screenWidth >> 1), Math.Max(1, screenHeight >> 1));
        int last = (int)Math.Log2(Math.Max(width, height));
        _mipLevelSize = [(width, height)];
        for (int i = 0; i < last; i++)
        {
            (int w, int h) = _mipLevelSize[i];
            _mipLevelSize.Add((Math.Max(1, w / 2), Math.Max(1, h / 2)));
        }

        _pyramid = new float[_mipLevelSize.Sum(static level => level.Width * level.Height)];
        _depth = new DepthReadBack(width, height);
        IsCreateHiZRT = true;
    }

    /// <summary>The first level has come from the graphics card; each further one keeps the farthest of two by two.</summary>
    private void BuildPyramid()
    {
        int from = 0;
        for (int i = 1; i < _mipLevelSize.Count; i++)
        {
            (int width, int height) = _mipLevelSize[i - 1];
            (int halfWidth, int halfHeight) = _mipLevelSize[i];
            int to = from + (width * height);
            for (int row = 0; row < halfHeight; row++)
            {
                // Of an odd number of rows or columns the last goes to the one before it, or a hole there would be overlooked.
                int lastRow = row == halfHeight - 1 ? height - 1 : Math.Min((row * 2) + 1, height - 1);
                for (int column = 0; column < halfWidth; column++)
                {
                    int lastColumn = column == halfWidth - 1 ? width - 1 : Math.Min((column * 2) + 1, width - 1);
                    float farthest = float.MinValue;
                    for (int y = row * 2; y <= lastRow; y++)
                    {
                        for (int x = column * 2; x <= lastColumn; x++)
                        {
                            farthest = MathF.Max(farthest, _pyramid[from + (y * width) + x]);
                        }
                    }

                    _pyramid[to + (row * halfWidth) + column] = farthest;
                }
            }

            from = to;
        }
    }

    private void TakeOccludees(Camera camera)
    {
        _inView.Clear();
        _occludees.Clear();
        _bvh!.FrustumCulling(camera, camera.Far, _inView, out int count);
        if (_boxes.Length < count)
        {
            _boxes = new Bounds[count];
            _results = new bool[count];
        }

        foreach (int node in _inView)
        {
            ref readonly LBVHTreeNode found = ref _bvh.flatTreeList[node];
            for (int i = found.first; i <= found.last; i++)
            {
                BVHAABBObject thing = (BVHAABBObject)_bvh.GetPrimitiveBySortedIndex(i);
                _boxes[_occludees.Count] = Bounds.FromMinMax(thing.aabb.min, thing.aabb.max);
                _occludees.Add(thing.IdInScene);
            }
        }
    }

    private void Cull()
    {
        HizCullJobV2 job = new()
        {
            result = _results,
            aabbs = _boxes,
            depthbuffer = _pyramid,
            isOpenGL = true,
            world2HZB = _vps,
            mip0SizeVector = _mipLevelSize[0],
            mipMaxIndex = _mipLevelSize.Count - 1,
        };
        Parallel.For(0, _occludees.Count, job.Execute);
        for (int i = 0; i < _occludees.Count; i++)
        {
            int id = _occludees[i];
            if ((!_lastHiZCulled.TryGetValue(id, out bool was) || was != _results[i]) && Show(id, _results[i]))
            {
                _lastHiZCulled[id] = _results[i];
            }
        }
    }

    /// <summary>False for a thing that is not there.</summary>
    private bool Show(int id, bool isCulled)
    {
        int mask = isCulled ? 0 : 1;
        if (_sceneObjects.TryGetValue(id, out (SceneObject Thing, List<MeshRenderer> Renderers) plain) && plain.Thing)
        {
            plain.Renderers.ForEach(r => r.RenderMask = mask);
            return true;
        }

        if (_sceneDistLODs.TryGetValue(id, out (SceneObject Thing, IHiZCulled Levels) group) && group.Thing)
        {
            foreach (MeshRenderer renderer in group.Thing.GetComponentsInChildren<MeshRenderer>())
            {
                renderer.RenderMask = mask;
            }

            group.Levels.OnHiZCull(isCulled);
            return true;
        }

        return false;
    }

    private void OnSceneObjLoaded(SceneObject thing, int id)
    {
        if (thing.GetComponentInChildren<IHiZCulled>() is { } levels)
        {
            if (_sceneDistLODs.TryGetValue(id, out (SceneObject Thing, IHiZCulled) known) && known.Thing == thing)
            {
                return;
            }

            _sceneDistLODs[id] = (thing, levels);
        }
        else
        {
            if (_sceneObjects.TryGetValue(id, out (SceneObject Thing, List<MeshRenderer>) known) && known.Thing == thing)
            {
                return;
            }

            _sceneObjects[id] = (thing, [.. thing.GetComponentsInChildren<MeshRenderer>(includeInactive: true).Where(static r => !IsBroken(r))]);
        }

        _lastHiZCulled[id] = false;
    }

    private static bool IsBroken(MeshRenderer renderer) =>
        renderer.Transform.Parent is { } parent && parent.Name.Contains(Broken, StringComparison.OrdinalIgnoreCase);

    private void OnSceneObjReturnToPool(SceneObject thing, int id, bool isDestroyed)
    {
        // Whoever gets it from the pool next must see it.
        if (!isDestroyed)
        {
            Show(id, isCulled: false);
        }

        _sceneObjects.Remove(id);
        _sceneDistLODs.Remove(id);
    }
}
