/*
 * Loads one asset through the assets manager and shares it by counting references. The first
 * OnUpdate starts LoadAsset, which runs on by itself and sets the status at its end; later steps
 * only wait. When the count reaches zero, Dispose puts the object back into its pool, even in the
 * middle of a load.
 */
using Tovan.Core.Pool;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>The load of one asset. It lives as long as somebody holds a reference; the loader holds the first.</summary>
public sealed class LoadAssetOperation : AsyncOperationBase, ILoadAssetOperation
{
    private int _refCount;
    private string _location = "";
    private IAssetsManager? _assetsManager;
    private EngineObject? _asset;
    private Type? _assetType;
    private EStep _step;

    private enum EStep
    {
        None = 0,
        Loading = 1,
        Checking = 2,
        Loaded = 3,
        Done = 4,
    }

    public EngineObject? Asset => _asset;

    public Type? AssetType => _assetType;

    public string Location => _location;

    public int RefCount => _refCount;

    public bool IsLoadedOrCanceled => IsDone;

    public void Init(uint category, uint priority, IAssetsManager assetsManager, string location, Type type, EngineObject? asset)
    {
        Reset(category, priority, isAutoReleased: true);
        _assetsManager = assetsManager;
        _location = location;
        _assetType = type;
        _asset = asset;
        _step = EStep.None;
        _refCount = 1;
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

        // Set before the load starts, since LoadAsset may reach its end within the call and its
        // final status must stand.
        Status = EAsyncOperationStatus.Processing;
        if (_step == EStep.None)
        {
            _step = EStep.Loading;
            LoadAsset().Forget();
        }
    }

    /// <summary>
    /// An abort gives up one reference. With others left, the object lives on as failed.
    /// </summary>
    public override void OnAbort() => Release();

    public void Cancel() => SetAbort();

    public void IncRef() => _refCount++;

    public void Release()
    {
        // Init gives 1 and IncRef makes it 2; the first Release leaves 1, the second reaches 0 and
        // disposes.
        if (--_refCount <= 0)
        {
            Dispose();
        }
    }

    public override string ToString() => "Load " + _location;

    protected override void Recycle()
    {
        _asset = null;
        _assetsManager = null;
        _assetType = null;
        FastGenericPool<LoadAssetOperation>.Release(this);
    }

    private async GameTask LoadAsset()
    {
        // The asset may come after this object went to the pool and serves somebody else.
        int life = Life;
        _step = EStep.Checking;
        EngineObject? asset = null;
        string? error = null;
        try
        {
            asset = await _assetsManager!.LoadAsync(_location, _assetType!);
        }
        catch (Exception failure)
        {
            // Nobody awaits this task, so a throw has to become an error text, or the status would
            // stay Processing.
            error = failure.Message;
        }

        // Dispose and Reset each raise Life: a load begun at 5 finds 6 in the pool and 7 after
        // reuse.
        if (life != Life)
        {
            return;
        }

        _asset = asset;
        // Aborted while others still held it: they get the asset, but the failure stands.
        if (Status == EAsyncOperationStatus.Failed)
        {
            return;
        }

        _step = EStep.Done;
        Error = asset is null ? error ?? $"There is no asset '{_location}'." : null;
        Status = asset is null ? EAsyncOperationStatus.Failed : EAsyncOperationStatus.Succeed;
    }
}
