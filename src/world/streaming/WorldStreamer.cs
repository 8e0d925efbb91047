/*
 * Creates streamers, hands out their ids and passes calls on to one or to all of them. The module
 * must be initialized before AddStreamer, which uses the managers, the root and the world size
 * held here. From Start to Shut, the update callback runs OnUpdate on each streamer in the order
 * they were added.
 */
using System.Numerics;
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Vantorra.World;

namespace Tovan.WorldStreamer;

/// <summary>Owns the streamers of the running world and lets them look around once a frame.</summary>
public sealed class WorldStreamer : BaseModule, IWorldStreamer
{
    /// <summary>
    /// Holds the same streamers as _streamersDict, for ordered walks; the two must be changed
    /// together.
    /// </summary>
    private readonly List<IStreamer> _streamers = [];
    private readonly Dictionary<int, IStreamer> _streamersDict = [];
    private IPerformanceManager _performanceMgr = null!;
    private IAssetsManager _assetsManager = null!;
    private SceneObject? _root;
    /// <summary>
    /// Read when a streamer is made, so it must be set before AddStreamer. Streamers that already
    /// exist keep the size they got.
    /// </summary>
    private (int X, int Z) _worldSize;
    private int _genStreamId;

    public override string GetModuleName() => WorldStreamerConst.ModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IWorldStreamer, WorldStreamer>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        _root = SceneObject.FindOrCreate(WorldStreamerConst.RootName);
        _root.Transform.Rotation = Quaternion.Identity;
        // Streamers use the root's transform as the parent for their zones, so it has to outlive a
        // change of scene.
        EngineObject.KeepAcrossScenes(_root);
        WorldContent.Offer();
        return base.Initialize(core);
    }

    public override void AfterInitialize(ICore core)
    {
        _performanceMgr = core.GetModule<IPerformanceManager>()!;
        _assetsManager = core.GetModule<IAssetsManager>()!;
    }

    public override GameTask<TvException?> Start(ICore core)
    {
        Kernel.TimeMachine.RegisterUpdate(ManageStreamersUpdate);
        return base.Start(core);
    }

    /// <summary>
    /// Must name the same method as Start, or the callback would stay registered.
    /// </summary>
    public override void Shut(ICore core) => Kernel.TimeMachine.RemoveUpdate(ManageStreamersUpdate);

    public int AddStreamer(
        EStreamer streamerType,
        int zoneSize,
        int loadingRadius,
        int unloadingRadius,
        string assetPathPrefix,
        string assetNameFormat,
        string assetResFormat,
        uint category,
        float updateInterval,
        float destroyDelayS,
        Transform? center,
        string name)
    {
        // Ids start at 1 and are not given out again after a removal.
        int id = ++_genStreamId;
        // The type only selects the zone class; any value not named here gets StreamerZone.
        IStreamer streamer = streamerType switch
        {
            EStreamer.BinaryFile => Make<SceneObjectsFileStreamerZone>(),
            EStreamer.Tree => Make<TreeStreamerZone>(),
            _ => Make<StreamerZone>(),
        };
        _streamers.Add(streamer);
        _streamersDict.Add(id, streamer);
        return id;

        Streamer<T> Make<T>() where T : BaseStreamerZone, new() => new(
            id, _performanceMgr, _assetsManager, _worldSize, zoneSize, loadingRadius, unloadingRadius, assetPathPrefix, assetNameFormat,
            assetResFormat, category, updateInterval, destroyDelayS, center, _root!.Transform, name);
    }

    public void RemoveStreamer(int streamId)
    {
        if (_streamersDict.Remove(streamId, out IStreamer? streamer))
        {
            streamer.OnDestroy();
            _streamers.Remove(streamer);
        }
    }

    public void RemoveAllStreamers()
    {
        foreach (IStreamer streamer in _streamers)
        {
            streamer.OnDestroy();
        }

        _streamers.Clear();
        _streamersDict.Clear();
        if (_root)
        {
            // Clears whatever is left under the root, whichever streamer it came from. The walk
            // goes over a copy because the children are being destroyed.
            foreach (Transform child in _root.Transform.CopyChildren())
            {
                EngineObject.Destroy(child.SceneObject);
            }
        }
    }

    public void SetStreamerCenterTransform(int streamId, Transform? center) => Find(streamId)?.SetCenterTransform(center);

    public void SetStreamerZoneResident(int streamId, Vector3 pos, bool isResident)
    {
        if (isResident)
        {
            Find(streamId)?.SetResidentZone(pos);
        }
        else
        {
            Find(streamId)?.ResetResidentZone(pos);
        }
    }

    public void AddStreamerSatelliteTransform(int streamId, Transform satellite) => Find(streamId)?.AddSatelliteTransform(satellite);

    /// <summary>
    /// Reaches only the streamers that exist now; one added later has to be given the satellite
    /// itself.
    /// </summary>
    public void AddStreamerSatelliteTransformForAll(Transform satellite) => _streamers.ForEach(s => s.AddSatelliteTransform(satellite));

    public void RemoveStreamerSatelliteTransform(int streamId, Transform satellite) => Find(streamId)?.RemoveSatelliteTransform(satellite);

    public void RemoveStreamerSatelliteTransformForAll(Transform satellite) => _streamers.ForEach(s => s.RemoveSatelliteTransform(satellite));

    public void SetCenterTransformOfAllStreamers(Transform? center) => _streamers.ForEach(s => s.SetCenterTransform(center));

    public void SetWorldSize((int X, int Z) size) => _worldSize = size;

    /// <summary>
    /// An unknown id gives a completed task, so the caller can await it either way.
    /// </summary>
    public GameTask PreloadOnPosition(int streamId, Vector3 pos) => Find(streamId)?.PreloadOnPosition(pos) ?? GameTask.Completed;

    public async GameTask PreloadOnPositionOffAllStreamers(Vector3 pos)
    {
        // The awaits stretch over several frames in which streamers may come or go, hence the
        // copy. They run one after another, and each waits for a next frame, so three streamers
        // take at least three waits.
        foreach (IStreamer streamer in _streamers.ToArray())
        {
            await streamer.PreloadOnPosition(pos);
        }
    }

    /// <summary>
    /// Gives null for an unknown id, which the callers turn into doing nothing.
    /// </summary>
    private IStreamer? Find(int streamId) => _streamersDict.GetValueOrDefault(streamId);

    private void ManageStreamersUpdate(float deltaTime)
    {
        // SPEED: by index, so that a streamer that is added or removed by what it loads does no harm.
        for (int i = 0; i < _streamers.Count; i++)
        {
            _streamers[i].OnUpdate();
        }
    }
}
