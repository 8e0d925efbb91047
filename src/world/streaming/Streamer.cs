/*
 * Divides the world into square zones and moves each through the states of EZoneState as tracked
 * transforms come and go. OnUpdate drives it: at intervals CheckTiles queues zones near the centre
 * and satellites and marks distant ones, and on every call ManageZones unloads what is due and
 * starts the queued loads. Resident marks and preloading feed the same sets. A zone's State
 * decides what may happen to it, and leftover set entries are dropped when the state no longer
 * fits. OnDestroy ends it all.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Tovan.Core.Pool;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.PerformanceMoniter;

namespace Tovan.WorldStreamer;

/// <summary>Keeps the zones around the car and its satellites loaded, the nearest first. Far ones go after a while, so that a car that turns back finds them.</summary>
public sealed class Streamer<T> : IStreamer where T : BaseStreamerZone, new()
{
    private const int UsualZoneSize = 64;

    /// <summary>From the centre's own.</summary>
    private const float UrgentZones = 2;

    /// <summary>Seconds that preloaded zones stay, whatever the centre does meanwhile: that under the place, and those around it.</summary>
    private const float ProtectMiddleS = 20;
    private const float ProtectAroundS = 10;

    /// <summary>Seconds over which the ends of neighbouring zones are spread.</summary>
    private const float DestroySpreadS = 4;

    private readonly (int X, int Z) _worldSize;
    private readonly int _zoneSize;
    private readonly int _loadingRadius;
    /// <summary>
    /// Counted in zones, like _loadingRadius. With a value below that one, zones between the two
    /// would be loaded and then marked for unloading again.
    /// </summary>
    private readonly int _unloadingRadius;
    private readonly string _assetPathPrefix;
    private readonly string _assetNameFormat;
    private readonly string _assetResFormat;
    private readonly uint _category;
    private readonly float _updateIntervalS;
    private readonly float _destroyDelayS;
    private readonly Transform _parent;
    private readonly IAssetsManager _assetsManager;
    private readonly IPerformanceManager _performanceMgr;
    private readonly StringBuilder _stringBuilder = new();
    /// <summary>
    /// Holds only zones whose asset location is valid, so a lookup by position may find nothing.
    /// </summary>
    private readonly Dictionary<(int Col, int Row), T> _zones = [];
    /// <summary>
    /// The zone in which each tracked transform was last seen. A missing entry makes the next check
    /// scan its surroundings, and until then the transform keeps no zone near.
    /// </summary>
    private readonly Dictionary<Transform, (int Col, int Row)> _transformZonePos = [];
    private readonly List<Transform> _satellites = [];
    /// <summary>
    /// A list does not stop duplicates; the state does. A zone is queued only from Idle or
    /// WaitingToDestroy and becomes WaitingToLoad in the same step.
    /// </summary>
    private readonly List<T> _zonesToLoad = [];
    /// <summary>
    /// Zones that are WaitingToDestroy stay in here too, until UnloadZones has really let them go.
    /// </summary>
    private readonly HashSet<T> _zonesLoaded = [];
    private readonly HashSet<T> _residentZones = [];
    private readonly Comparison<T> _byDistance;
    private readonly int _rowMinIndex;
    private readonly int _rowMaxIndex;
    private readonly int _colMinIndex;
    private readonly int _colMaxIndex;
    private HashSet<T> _zonesToUnload = FastHashSetPool<T>.Get();
    private HashSet<T> _zonesLoading = FastHashSetPool<T>.Get();
    private (int Col, int Row) _sortCentre;
    private Transform? _center;
    /// <summary>
    /// The lowest value makes the first update with a centre check the tiles at once.
    /// </summary>
    private double _lastUpdateTimeS = double.MinValue;
    private bool _isDestroyed;

    public Streamer(
        int streamId,
        IPerformanceManager performanceMgr,
        IAssetsManager assetsManager,
        (int X, int Z) worldSize,
        int zoneSize,
        int loadingRadius,
        int unloadingRadius,
        string assetPathPrefix,
        string assetNameFormat,
        string assetResFormat,
        uint category,
        float updateIntervalS,
        float destroyDelayS,
        Transform? center,
        Transform parent,
        string name)
    {
        StreamId = streamId;
        Name = name;
        _performanceMgr = performanceMgr;
        _assetsManager = assetsManager;
        _worldSize = worldSize;
        _zoneSize = zoneSize == 0 ? UsualZoneSize : zoneSize;
        _loadingRadius = loadingRadius;
        _unloadingRadius = unloadingRadius;
        _assetPathPrefix = assetPathPrefix;
        _assetNameFormat = assetNameFormat;
        _assetResFormat = assetResFormat;
        _category = category;
        _updateIntervalS = updateIntervalS;
        _destroyDelayS = destroyDelayS;
        _center = center;
        _parent = parent;
        _byDistance = (a, b) => DistanceToCentre(a).CompareTo(DistanceToCentre(b));
        int rows = (int)MathF.Ceiling((float)worldSize.Z / _zoneSize);
        int columns = worldSize.X / _zoneSize;
        // The indices lie around zero: 1024 units in zones of 64 give 16 rows, from -8 to 7.
        _rowMinIndex = -(rows / 2);
        _rowMaxIndex = _rowMinIndex + rows - 1;
        _colMinIndex = -(columns / 2);
        _colMaxIndex = _colMinIndex + columns - 1;
        // Must come last, since it needs the index ranges, the path parts and the assets manager.
        BuildGrid();
    }

    public int StreamId { get; }

    public string Name { get; }

    /// <summary>The zones that have content, by column and row.</summary>
    internal IReadOnlyDictionary<(int Col, int Row), T> Zones => _zones;

    public void OnUpdate()
    {
        // Without a living centre everything rests, unloading included.
        if (!_center)
        {
            return;
        }

        if (Clock.Time > _lastUpdateTimeS + _updateIntervalS)
        {
            _lastUpdateTimeS = Clock.Time;
            CheckTiles();
        }

        // Runs on each update and not only at the interval, so that zones queued by a resident
        // mark or a preload need not wait for the next check.
        ManageZones();
    }

    public void SetCenterTransform(Transform? center)
    {
        // Tests for null and not for life, because a transform that is already destroyed still has
        // an entry to remove. Setting the same centre again also forces a fresh scan.
        if (_center is not null)
        {
            _transformZonePos.Remove(_center);
        }

        _center = center;
    }

    public void AddSatelliteTransform(Transform satellite)
    {
        if (!_satellites.Contains(satellite))
        {
            _satellites.Add(satellite);
        }
    }

    public void RemoveSatelliteTransform(Transform satellite)
    {
        if (_satellites.Remove(satellite))
        {
            _transformZonePos.Remove(satellite);
        }
    }

    public void SetResidentZone(int row, int col)
    {
        // The arguments are row first, the key is column first. The mark is set before the state
        // is tested, so a zone that is already queued, loading or loaded becomes resident and
        // needs nothing more.
        if (!_zones.TryGetValue((col, row), out T? zone) || !_residentZones.Add(zone) || zone.State is not (EZoneState.Idle or EZoneState.WaitingToDestroy))
        {
            return;
        }

        if (zone.IsLoaded)
        {
            zone.State = EZoneState.Loaded;
            _zonesLoaded.Add(zone);
        }
        else
        {
            zone.State = EZoneState.WaitingToLoad;
            _zonesToLoad.Add(zone);
        }
    }

    public (int Col, int Row) SetResidentZone(Vector3 pos)
    {
        (int col, int row) = GetZonePos(pos);
        SetResidentZone(row, col);
        return (col, row);
    }

    public void ResetResidentZone(int row, int col)
    {
        if (_zones.TryGetValue((col, row), out T? zone))
        {
            // Only the mark goes. The zone itself is left to the next CheckTilesUnload, which
            // keeps it if something tracked is near.
            _residentZones.Remove(zone);
        }
    }

    public void ResetResidentZone(Vector3 pos)
    {
        (int col, int row) = GetZonePos(pos);
        ResetResidentZone(row, col);
    }

    public async GameTask PreloadOnPosition(Vector3 pos)
    {
        (int col, int row) = GetZonePos(pos);
        double now = Clock.RealTime;
        // The zone under the place is preloaded here directly, while its neighbours only go to the
        // queue that ManageZones works off.
        if (_zones.TryGetValue((col, row), out T? middle) && middle.State is EZoneState.Idle or EZoneState.WaitingToDestroy)
        {
            if (!middle.IsLoaded)
            {
                middle.State = EZoneState.Loading;
                middle.Preload(GetZoneAssetFullPath(col, row), _assetResFormat, _assetsManager, _parent, worldPositionStays: true);
            }

            middle.State = EZoneState.Loaded;
            // Real time, as in CheckTilesUnload and UnloadZones, which compare against it. The
            // update interval runs on Clock.Time instead, so the two must not be mixed.
            middle.ProtectTimeS = now + ProtectMiddleS;
            _zonesLoaded.Add(middle);
        }

        for (int r = row - _loadingRadius; r <= row + _loadingRadius; r++)
        {
            for (int c = col - _loadingRadius; c <= col + _loadingRadius; c++)
            {
                if ((c != col || r != row) && _zones.TryGetValue((c, r), out T? zone) && zone.State is EZoneState.Idle or EZoneState.WaitingToDestroy)
                {
                    // Keeps CheckTilesUnload from cancelling the load and UnloadZones from
                    // dropping the content before this time.
                    zone.ProtectTimeS = now + ProtectAroundS;
                    TakeOrQueue(zone);
                }
            }
        }

        await GameTask.NextFrame();
    }

    public void OnDestroy()
    {
        // A second pass would hand the pool the same set twice, since both fields share one set
        // after the first.
        if (_isDestroyed)
        {
            return;
        }

        // Set before any load is cancelled, so that an OnLoaded that still arrives changes
        // nothing.
        _isDestroyed = true;
        _center = null;
        _satellites.Clear();
        _transformZonePos.Clear();
        _residentZones.Clear();
        _zonesToLoad.Clear();
        FastHashSetPool<T>.Release(_zonesToUnload);
        FastHashSetPool<T>.Release(_zonesLoading);
        // The released sets belong to the pool now, so the fields must not go on pointing at them.
        _zonesToUnload = _zonesLoading = [];
        _zonesLoaded.Clear();
        foreach (T zone in _zones.Values)
        {
            if (zone.State is EZoneState.Idle or EZoneState.WaitingToLoad)
            {
                continue;
            }

            if (zone.IsLoaded)
            {
                zone.DestoryLoaded();
            }
            else if (zone.State == EZoneState.Loading)
            {
                zone.CancelLoad();
            }

            zone.State = EZoneState.Idle;
        }
    }

    /// <summary>The height does not matter. On the world's far edges there is no zone.</summary>
    internal (int Col, int Row) GetZonePos(Vector3 pos)
    {
        // The world is centred on the origin. With 1024 units and zones of 64, x = 100 gives
        // floor(612 / 64) = 9, and -8 + 9 is column 1.
        float halfX = _worldSize.X / 2f;
        float halfZ = _worldSize.Z / 2f;
        float x = Math.Clamp(pos.X, -halfX, halfX);
        float z = Math.Clamp(pos.Z, -halfZ, halfZ);
        return (_colMinIndex + (int)MathF.Floor((x + halfX) / _zoneSize), _rowMinIndex + (int)MathF.Floor((z + halfZ) / _zoneSize));
    }

    private void BuildGrid()
    {
        // A size that does not divide evenly is only logged; the grid is built all the same.
        if (_worldSize.Z % _zoneSize != 0)
        {
            Kernel.Log.Error("世界大小的y={0}不能整除zoneSize={1}", _worldSize.Z, _zoneSize);
        }

        if (_worldSize.X % _zoneSize != 0)
        {
            Kernel.Log.Error("世界大小的x={0}不能整除zoneSize={1}", _worldSize.X, _zoneSize);
        }

        for (int row = _rowMinIndex; row <= _rowMaxIndex; row++)
        {
            for (int col = _colMinIndex; col <= _colMaxIndex; col++)
            {
                if (_assetsManager.CheckLocationValid(GetZoneAssetFullPath(col, row)))
                {
                    _zones[(col, row)] = new T { Pos = (col, row) };
                }
            }
        }
    }

    /// <summary>
    /// The format gets the column as {0} and the row as {1}: "{0}_{1}" with column 3 and row -2
    /// ends in "/3_-2". The builder is shared, so calls must not overlap.
    /// </summary>
    private string GetZoneAssetFullPath(int col, int row) =>
        _stringBuilder.Clear().Append(_assetPathPrefix).Append('/').AppendFormat(CultureInfo.InvariantCulture, _assetNameFormat, col, row).ToString();

    private void CheckTiles()
    {
        // A car or satellite may be gone with its scene: then it is as if it had never been followed.
        for (int i = _satellites.Count - 1; i >= 0; i--)
        {
            if (!_satellites[i])
            {
                RemoveSatelliteTransform(_satellites[i]);
            }
        }

        bool isQueued = CheckTilesLoadBasedPosition(_center!);
        foreach (Transform satellite in _satellites)
        {
            // The operator |= always runs the check, where || would skip the remaining satellites
            // once something was queued.
            isQueued |= CheckTilesLoadBasedPosition(satellite);
        }

        if (isQueued)
        {
            // The entry is sure to exist, as the check of the centre above has just written or
            // confirmed it.
            _sortCentre = _transformZonePos[_center!];
            _zonesToLoad.Sort(_byDistance);
        }

        // Comes after the load checks, because nearness is judged by the zone positions they have
        // just brought up to date.
        CheckTilesUnload();
    }

    /// <summary>True when something was queued.</summary>
    private bool CheckTilesLoadBasedPosition(Transform tracked)
    {
        (int Col, int Row) at = GetZonePos(tracked.Position);
        // While the transform stays in its zone there is nothing to scan. After a change, a
        // loading radius of 2 means 5 by 5 zones.
        if (_transformZonePos.TryGetValue(tracked, out (int, int) last) && last == at)
        {
            return false;
        }

        _transformZonePos[tracked] = at;
        bool isQueued = false;
        for (int row = at.Row - _loadingRadius; row <= at.Row + _loadingRadius; row++)
        {
            for (int col = at.Col - _loadingRadius; col <= at.Col + _loadingRadius; col++)
            {
                if (_zones.TryGetValue((col, row), out T? zone) && zone.State is EZoneState.Idle or EZoneState.WaitingToDestroy)
                {
                    isQueued |= TakeOrQueue(zone);
                }
            }
        }

        return isQueued;
    }

    /// <summary>True when the zone must be loaded first.</summary>
    private bool TakeOrQueue(T zone)
    {
        // A zone waiting to be destroyed still has its content and is simply taken back. Its entry
        // in _zonesToUnload is dropped later, when UnloadZones sees the changed state.
        if (zone.IsLoaded)
        {
            zone.State = EZoneState.Loaded;
            _zonesLoaded.Add(zone);
            return false;
        }

        zone.State = EZoneState.WaitingToLoad;
        _zonesToLoad.Add(zone);
        return true;
    }

    /// <summary>
    /// Squared and counted in zones, which sorts the same as the true distance. It refers to
    /// _sortCentre, which changes only when CheckTiles sorts the queue.
    /// </summary>
    private float DistanceToCentre(T zone) => new Vector2(zone.Pos.Col - _sortCentre.Col, zone.Pos.Row - _sortCentre.Row).LengthSquared();

    private bool IsNearTracked(T zone)
    {
        if (IsNear(zone, _center!))
        {
            return true;
        }

        foreach (Transform satellite in _satellites)
        {
            if (IsNear(zone, satellite))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// Measures a square, not a circle: with an unloading radius of 3, an offset of (3, 3) is near
    /// and (4, 0) is not.
    /// </summary>
    private bool IsNear(T zone, Transform tracked) =>
        _transformZonePos.TryGetValue(tracked, out (int Col, int Row) at)
        && Math.Abs(zone.Pos.Col - at.Col) <= _unloadingRadius && Math.Abs(zone.Pos.Row - at.Row) <= _unloadingRadius;

    private void CheckTilesUnload()
    {
        double now = Clock.RealTime;
        HashSet<T> stillLoading = FastHashSetPool<T>.Get();
        foreach (T zone in _zonesLoading)
        {
            // These zones leave the set without being cancelled. OnLoaded does not need the entry
            // to record them as loaded.
            if (_residentZones.Contains(zone) || zone.State != EZoneState.Loading || zone.IsLoaded)
            {
                continue;
            }

            if (now <= zone.ProtectTimeS || IsNearTracked(zone))
            {
                stillLoading.Add(zone);
            }
            else
            {
                zone.CancelLoad();
                zone.State = EZoneState.Idle;
            }
        }

        FastHashSetPool<T>.Release(_zonesLoading);
        _zonesLoading = stillLoading;
        foreach (T zone in _zonesLoaded)
        {
            // Zones already waiting are left out, or each check would push their unload time
            // further away.
            if (zone.State is not (EZoneState.Idle or EZoneState.WaitingToDestroy) && !_residentZones.Contains(zone) && !IsNearTracked(zone))
            {
                zone.State = EZoneState.WaitingToDestroy;
                // With a delay of 30 s, neighbours marked together end between 30 and 34 s from
                // now, and not all in one frame.
                zone.UnloadTimeS = now + _destroyDelayS + RandomSource.Shared.Range(0, DestroySpreadS);
                _zonesToUnload.Add(zone);
            }
        }
    }

    private void ManageZones()
    {
        if (_zonesToUnload.Count > 0)
        {
            UnloadZones();
        }

        // A zone without work ends at once, and its end may queue another.
        for (int i = 0; i < _zonesToLoad.Count; i++)
        {
            T zone = _zonesToLoad[i];
            if (zone.IsLoaded)
            {
                zone.State = EZoneState.Loaded;
                _zonesLoaded.Add(zone);
                continue;
            }

            // State and set are written before Load, because OnLoaded may run inside that call and
            // its Loaded would otherwise be overwritten.
            zone.State = EZoneState.Loading;
            // Both sides are squared: an offset of (1, 1) gives 2 and is urgent, (2, 1) gives 5
            // and is not.
            zone.IsUrgent = DistanceToCentre(zone) <= UrgentZones * UrgentZones;
            _zonesLoading.Add(zone);
            zone.Load(GetZoneAssetFullPath(zone.Pos.Col, zone.Pos.Row), _assetResFormat, _category, _performanceMgr, () => OnLoaded(zone), _parent);
        }

        _zonesToLoad.Clear();
    }

    private void OnLoaded(T zone)
    {
        if (!_isDestroyed)
        {
            _zonesLoading.Remove(zone);
            zone.State = EZoneState.Loaded;
            _zonesLoaded.Add(zone);
        }
    }

    private void UnloadZones()
    {
        double now = Clock.RealTime;
        HashSet<T> stillWaiting = FastHashSetPool<T>.Get();
        foreach (T zone in _zonesToUnload)
        {
            if (zone.State != EZoneState.WaitingToDestroy)
            {
                // The car came back.
                continue;
            }

            // Both times must have passed, so the later of the two counts.
            if (now < zone.UnloadTimeS || now < zone.ProtectTimeS)
            {
                stillWaiting.Add(zone);
                continue;
            }

            if (zone.IsLoaded)
            {
                zone.DestoryLoaded();
            }

            zone.State = EZoneState.Idle;
            _zonesLoaded.Remove(zone);
        }

        FastHashSetPool<T>.Release(_zonesToUnload);
        _zonesToUnload = stillWaiting;
    }
}
