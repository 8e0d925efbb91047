using System.Globalization;
using System.Numerics;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.PerformanceMoniter;

namespace Tovan.WorldStreamer;

/// <summary>A zone whose file lists many things, each instantiated on its own. <typeparamref name="TFile"/> is the file as it is loaded.</summary>
public abstract class ObjectsStreamerZone<TFile> : BaseStreamerZone where TFile : EngineObject
{
    /// <summary>Nothing was asked for.</summary>
    private const int None = -1;

    private readonly List<IInstantiateOperation> _instantiateOperations = [];
    private readonly List<(string Location, SceneObject Instance, int IdInScene)> _instantiateObjects = [];
    private IPerformanceManager? _performanceManager;
    private CancellationTokenSource? _loadCts;
    private SceneObject? _root;
    private int _loadCount = None;

    public override bool IsLoaded => _loadCount == _instantiateObjects.Count;

    /// <summary>The zone's object; {0} and {1} are column and row.</summary>
    protected abstract string RootFormat { get; }

    public override void Load(
        string assetFullPath, string assetResPathFormat, uint category, IPerformanceManager performanceManager, Action loadCompletedCallBack, Transform parent)
    {
        _loadCts = new CancellationTokenSource();
        _performanceManager = performanceManager;
        _loadCount = None;
        _instantiateOperations.Clear();
        _instantiateObjects.Clear();
        LoadAll(assetFullPath, assetResPathFormat, category, performanceManager, loadCompletedCallBack, parent, _loadCts.Token).Forget();
    }

    public override void Preload(string assetFullPath, string assetResPathFormat, IAssetsManager assetsManager, Transform parent, bool worldPositionStays)
    {
        _instantiateObjects.Clear();
        TFile file = assetsManager.Load<TFile>(assetFullPath) ?? throw new FileNotFoundException($"There is no zone file '{assetFullPath}'.");
        (Vector3 at, List<PlacedObject> objects) = Read(file, assetResPathFormat);
        _root = MakeRoot(at, parent);
        foreach (PlacedObject placed in objects)
        {
            if (assetsManager.InstantiateSync(placed.Location) is { } instance)
            {
                Take(placed, instance);
            }
        }

        // What has no template is left out; the rest must not wait for it.
        _loadCount = _instantiateObjects.Count;
    }

    public override void CancelLoad()
    {
        _loadCts?.Cancel();
        _loadCts = null;
        foreach (IInstantiateOperation operation in _instantiateOperations)
        {
            operation.Cancel();
        }

        _instantiateOperations.Clear();
        DestoryLoaded();
    }

    public override void DestoryLoaded()
    {
        _loadCount = None;
        foreach ((string location, SceneObject instance, int idInScene) in _instantiateObjects)
        {
            bool isPooled = _performanceManager is not null && _performanceManager.ReturnInstToPool(location, instance);
            if (_performanceManager is null)
            {
                EngineObject.Destroy(instance);
            }

            OnReturned(instance, idInScene, isDestroyed: !isPooled);
        }

        _instantiateObjects.Clear();
        EngineObject.Destroy(_root);
        _root = null;
    }

    public override string ToString() => $"{GetType().Name}: {{Pos=({Pos.Col} , {Pos.Row})}}";

    /// <summary>Where the root stands, and what stands below it.</summary>
    private protected abstract (Vector3 At, List<PlacedObject> Objects) Read(TFile file, string assetResPathFormat);

    private protected virtual void OnPlaced(SceneObject instance, int idInScene)
    {
    }

    private protected virtual void OnReturned(SceneObject instance, int idInScene, bool isDestroyed)
    {
    }

    private async GameTask LoadAll(
        string assetFullPath, string assetResPathFormat, uint category, IPerformanceManager performanceManager, Action completed, Transform parent, CancellationToken token)
    {
        TFile? file = null;
        bool hasArrived = false;
        performanceManager.LoadWithCallback<TFile>(assetFullPath, asset => (file, hasArrived) = (asset, true));
        while (!hasArrived)
        {
            await GameTask.NextFrame(token);
        }

        if (!file || token.IsCancellationRequested)
        {
            return;
        }

        // Whoever reads the next file takes from the same share: it costs as much as a thing or two.
        while (!IsUrgent && !PlacingPace.TryTake())
        {
            await GameTask.NextFrame(token);
        }

        List<PlacedObject> objects;
        try
        {
            (Vector3 at, objects) = Read(file, assetResPathFormat);
            _root = MakeRoot(at, parent);
        }
        catch (Exception error)
        {
            Kernel.Log.Error("{0} 解析失败! reason={1}", assetFullPath, error.Message);
            return;
        }

        _loadCount = objects.Count;
        foreach (PlacedObject placed in objects)
        {
            while (!IsUrgent && !PlacingPace.TryTake())
            {
                await GameTask.NextFrame(token);
            }

            Request(placed, category, performanceManager, completed, token);
        }

        if (_loadCount == 0)
        {
            completed();
        }
    }

    private void Request(PlacedObject placed, uint category, IPerformanceManager performanceManager, Action completed, CancellationToken token)
    {
        IInstantiateOperation? operation = null;
        operation = performanceManager.InstantiateWithCallback(
            placed.Location,
            instance =>
            {
                if (token.IsCancellationRequested)
                {
                    return;
                }

                _instantiateOperations.Remove(operation!);
                if (instance)
                {
                    Take(placed, instance);
                }
                else
                {
                    // A thing without a template must not keep the zone waiting for ever.
                    _loadCount--;
                }

                if (IsLoaded)
                {
                    completed();
                }
            },
            category);
        _instantiateOperations.Add(operation);
    }

    private void Take(PlacedObject placed, SceneObject instance)
    {
        placed.Place(instance, _root!.Transform);
        OnPlaced(instance, placed.IdInScene);
        _instantiateObjects.Add((placed.Location, instance, placed.IdInScene));
    }

    private SceneObject MakeRoot(Vector3 at, Transform parent)
    {
        SceneObject root = new(string.Format(CultureInfo.InvariantCulture, RootFormat, Pos.Col, Pos.Row));
        root.Transform.SetParent(parent, keepWorldPose: false);
        root.Transform.SetPose(at, Quaternion.Identity);
        return root;
    }
}
