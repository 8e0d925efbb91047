/*
 * Keeps one provider for each foliage file and updates them all once a frame while drawing is
 * enabled. Files are loaded asynchronously, and a provider joins the list and the dictionary only
 * when its Prepare is done. The providers register their plants with the shared InstancedRenderer,
 * which does the drawing. AfterInitialize and Start must have run before a file is added, as they
 * supply the asset manager and the renderer.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Draws the plants of foliage files around the camera.</summary>
public sealed class FoliageRenderSystem : BaseModule, IFoliageRenderSystem
{
    /// <summary>Loads that began before the last one bring nothing any more.</summary>
    private int _clears;

    private readonly List<FoliageRenderDataProvider> _renderDataProvidersList = [];
    /// <summary>
    /// Holds the same providers as the list, by file name, to find duplicates; the list gives the
    /// order of updates.
    /// </summary>
    private readonly Dictionary<string, FoliageRenderDataProvider> _renderDataProvidersDict = [];
    /// <summary>
    /// Each provider gets this object itself, so the setters below take effect at its next Update.
    /// </summary>
    private readonly DrawOptions detailOptions = new();
    private IAssetsManager _assetsMgr = null!;
    private InstancedRenderer _instancedRenderer = null!;
    private ITimeTicket? _renderDataUpdate;
    private bool _drawEnabled = true;

    public override string GetModuleName() => FoliageRenderConst.ModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IFoliageRenderSystem, FoliageRenderSystem>(this);

    public override void AfterInitialize(ICore core) => _assetsMgr = core.GetModule<IAssetsManager>()!;

    public override GameTask<TvException?> Start(ICore core)
    {
        _instancedRenderer = InstancedRenderer.Instance;
        _renderDataUpdate = Kernel.TimeMachine.RegisterUpdate(OnRenderDataUpdate);
        return base.Start(core);
    }

    public override void Shut(ICore core) => _renderDataUpdate?.Dispose();

    public async GameTask<bool> AddBinFileFoliageRenderData(string renderDataFile)
    {
        if (_renderDataProvidersDict.ContainsKey(renderDataFile))
        {
            Kernel.Log.Error("重复添加二进制植被数据文件{0}", renderDataFile);
            return false;
        }

        BinFileFoliageProvider provider = new(_instancedRenderer, renderDataFile, _assetsMgr, detailOptions);
        // A load that begins at count 3 and sees 4 afterwards knows that a clear came between, and
        // drops its result.
        int clears = _clears;
        await provider.Prepare();
        // The check at the top cannot see a load still under way, so two calls for one file may
        // both get here; TryAdd lets only the first in.
        if (clears != _clears || !_renderDataProvidersDict.TryAdd(renderDataFile, provider))
        {
            // While the file was being read its world was left, or somebody else asked for the same one.
            provider.OnClean();
            return false;
        }

        _renderDataProvidersList.Add(provider);
        return true;
    }

    public void ClearFoliageRenderData()
    {
        // Counted up even when no provider is listed yet, since loads under way are not in the
        // list.
        _clears++;
        foreach (FoliageRenderDataProvider provider in _renderDataProvidersList)
        {
            provider.OnClean();
        }

        _renderDataProvidersList.Clear();
        _renderDataProvidersDict.Clear();
    }

    public void SetDrawEnabled(bool enabled)
    {
        if (_drawEnabled == enabled)
        {
            return;
        }

        _drawEnabled = enabled;
        if (!enabled)
        {
            foreach (FoliageRenderDataProvider provider in _renderDataProvidersList)
            {
                // The renderer would go on drawing the last registration, as no Update replaces it
                // now. Enabling needs no counterpart: the next Update registers afresh.
                _instancedRenderer.Unregister(provider.GetProviderKey());
            }
        }
    }

    public bool GetDrawEnabled() => _drawEnabled;

    public void SetSparseNearDistance(float distance) => detailOptions.sparseNearDistance = distance;

    public float GetSparseNearDistance() => detailOptions.sparseNearDistance;

    public void SetSparseFarDistance(float distance) => detailOptions.sparseFarDistance = distance;

    public float GetSparseFarDistance() => detailOptions.sparseFarDistance;

    public void SetDrawMaxDistance(float distance) => detailOptions.maxDrawDistance = distance;

    public float GetDrawMaxDistance() => detailOptions.maxDrawDistance;

    private void OnRenderDataUpdate(float deltaTime)
    {
        for (int i = 0; _drawEnabled && i < _renderDataProvidersList.Count; i++)
        {
            _renderDataProvidersList[i].Update(deltaTime);
        }
    }
}
