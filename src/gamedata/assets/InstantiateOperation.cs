/*
 * Makes one scene object, taken from a pool of copies or cloned from a template, when the loader
 * steps it. Init comes first and, if a load is to bring the template, hangs OnDependentAssetLoaded
 * on it. OnUpdate then runs until it can fill Result or has to fail. Dispose in the base class
 * calls Recycle, which unhooks the load and clears Result, so Result must be read before the
 * release.
 */
using System.Numerics;
using Tovan.Core.Pool;
using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>One copy of a template, from a pool of copies or made anew; it may wait for the template's load.</summary>
public sealed class InstantiateOperation : AsyncOperationBase, IInstantiateOperation
{
    private EngineObject? _prefab;
    private string? _prefabPath;
    private Spares<SceneObject>? _pool;
    private bool _setPositionAndRotation;
    private Vector3 _position;
    private Quaternion _rotation;
    private Transform? _parent;
    private bool _worldPositionStays;
    private LoadAssetOperation? _assetLoader;

    public SceneObject? Result { get; private set; }

    public EngineObject? Prefab => _prefab;

    public string? PrefabPath => _prefabPath;

    /// <param name="assetLoader">Brings the template when <paramref name="prefab"/> is not there yet.</param>
    public void Init(
        uint category,
        uint priority,
        bool setPositionAndRotation,
        Vector3 position,
        Quaternion rotation,
        Transform? parent,
        bool worldPositionStays,
        LoadAssetOperation? assetLoader,
        EngineObject? prefab,
        string? prefabPath,
        Spares<SceneObject>? pool,
        bool isAutoReleased)
    {
        Reset(category, priority, isAutoReleased);
        _setPositionAndRotation = setPositionAndRotation;
        _position = position;
        _rotation = rotation;
        _parent = parent;
        _worldPositionStays = worldPositionStays;
        _prefab = prefab;
        _prefabPath = prefabPath;
        _pool = pool;
        Result = null;
        _assetLoader = assetLoader;
        // Subscribing comes last: a load that is done already calls OnDependentAssetLoaded within
        // the +=. Done earlier, Reset would wipe the failure it reports, or the assignment of
        // _prefab the template it brings.
        if (assetLoader is not null)
        {
            assetLoader.Completed += OnDependentAssetLoaded;
        }
    }

    public override void OnStart()
    {
    }

    public override void OnUpdate()
    {
        if (IsDone)
        {
            return;
        }

        Status = EAsyncOperationStatus.Processing;
        // A pool needs no template, so this branch can succeed while _prefab is still null.
        if (_pool is not null)
        {
            Result = _pool.Get();
            Place(Result.Transform);
        }
        else if (_prefab is SceneObject template)
        {
            // A given pose wins, and _worldPositionStays then plays no part; it counts only for a
            // parent without a pose.
            Result = _setPositionAndRotation ? SceneObject.Instantiate(template, _position, _rotation, _parent)
                : _parent ? SceneObject.Instantiate(template, _parent, _worldPositionStays)
                : SceneObject.Instantiate(template);
        }
        else if (_prefab is null)
        {
            // The template is not there yet: the status stays Processing and the next step tries
            // again.
            return;
        }
        else
        {
            Error = $"'{_prefabPath}' is no scene object.";
            Status = EAsyncOperationStatus.Failed;
            return;
        }

        Status = EAsyncOperationStatus.Succeed;
    }

    /// <summary>
    /// Only stores the template; a later OnUpdate makes the copy. Without an asset it takes over
    /// the load's error and fails, after which OnUpdate returns at once.
    /// </summary>
    public void OnDependentAssetLoaded(AsyncOperationBase load)
    {
        if (((LoadAssetOperation)load).Asset is { } asset)
        {
            _prefab = asset;
        }
        else
        {
            Error = load.Error;
            Status = EAsyncOperationStatus.Failed;
        }
    }

    public void Cancel() => SetAbort();

    public override void OnAbort()
    {
        if (_pool is not null && Result is not null)
        {
            _pool.Release(Result);
            Result = null;
        }
    }

    public void Release()
    {
        if (!IsAutoReleased)
        {
            Dispose();
        }
    }

    public override string ToString() => "Instantiate " + (_prefab ? _prefab.Name : Result ? Result.Name : "Unknown");

    protected override void Recycle()
    {
        // Its load may still be under way, and must not tell whoever gets this object next.
        if (_assetLoader is not null)
        {
            _assetLoader.Completed -= OnDependentAssetLoaded;
            _assetLoader = null;
        }

        _prefab = null;
        _parent = null;
        _pool = null;
        // Only the reference goes; the scene object itself is neither destroyed nor given back to
        // its pool here.
        Result = null;
        FastGenericPool<InstantiateOperation>.Release(this);
    }

    /// <summary>
    /// A pooled copy exists already, so the parent and pose that Instantiate would take are set
    /// afterwards. With neither, it stays as the pool handed it out.
    /// </summary>
    private void Place(Transform transform)
    {
        if (_setPositionAndRotation)
        {
            if (_parent)
            {
                transform.SetParent(_parent);
            }

            transform.SetPose(_position, _rotation);
        }
        else if (_parent)
        {
            transform.SetParent(_parent, _worldPositionStays);
        }
    }
}
