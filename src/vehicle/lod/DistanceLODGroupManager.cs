using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.PerformanceMoniter;

namespace Tovan.Vantorra.Car;

/// <summary>Gives all large things in the world their level of detail, by their distance from the main camera.</summary>
public sealed class DistanceLODGroupManager
{
    private const double CheckSeconds = 0.1;

    private static DistanceLODGroupManager? g_instance;

    private readonly List<DistanceLODGroupRuntime> _groups = [];
    private DistanceLODCalcJob.Entry[] _entries = [];
    private IPerformanceManager? _perfMgr;
    private Camera? _lastCamera;
    private Vector3 _lastCameraPosition;
    private double _lastCheck;
    private bool _isDirty;

    private DistanceLODGroupManager()
    {
        FrameLoop.AddHook(FramePhase.Layout, OnPreCull);
        FrameLoop.Resetting += _groups.Clear;
    }

    public static DistanceLODGroupManager Instance => g_instance ??= new DistanceLODGroupManager();

    /// <summary>By how many levels a device shows things coarser.</summary>
    public int LODBias { get; set; }

    /// <summary>Above 1 fine levels reach further.</summary>
    public float LODScale { get; set; } = 1;

    /// <summary>Loads levels without making a frame late.</summary>
    public IPerformanceManager? PerfMgr => _perfMgr ?? Kernel.Inst.GetModule<IPerformanceManager>();

    public void InitPerformanceManager(IPerformanceManager? perfMgr) => _perfMgr = perfMgr;

    public void AddLODGroup(DistanceLODGroupRuntime group)
    {
        if (!_groups.Contains(group))
        {
            _groups.Add(group);
            _isDirty = true;
        }
    }

    public bool RemoveLODGroup(DistanceLODGroupRuntime group)
    {
        bool wasThere = _groups.Remove(group);
        _isDirty |= wasThere;
        return wasThere;
    }

    /// <summary>Before the picture is drawn; looks only ten times a second, and only when the camera has moved.</summary>
    private void OnPreCull()
    {
        if (_groups.Count == 0 || Camera.Main is not { } camera)
        {
            return;
        }

        Vector3 eye = camera.Transform.Position;
        if (ReferenceEquals(camera, _lastCamera))
        {
            if (Clock.RealTime < _lastCheck + CheckSeconds)
            {
                return;
            }

            if (Vector3.DistanceSquared(eye, _lastCameraPosition) < 1e-10f)
            {
                _lastCheck = Clock.RealTime;
                return;
            }

            _lastCameraPosition = eye;
        }

        (_lastCamera, _lastCheck) = (camera, Clock.RealTime);
        if (_isDirty)
        {
            Refill();
        }

        // SPEED: some thousand distances over a flat array take microseconds; sharing them out to other cores would cost more.
        DistanceLODCalcJob job = new(LODBias, LODScale, eye);
        for (int i = 0; i < _groups.Count && !_isDirty; i++)
        {
            _groups[i].UpdateState(job.Execute(_entries[i]));
        }
    }

    /// <summary>Things stand still: their places are taken only when one comes or goes.</summary>
    private void Refill()
    {
        _isDirty = false;
        if (_entries.Length < _groups.Count)
        {
            Array.Resize(ref _entries, _groups.Count * 2);
        }

        for (int i = 0; i < _groups.Count; i++)
        {
            DistanceLODGroupRuntime group = _groups[i];
            ref DistanceLODCalcJob.Entry entry = ref _entries[i];
            entry = new DistanceLODCalcJob.Entry { Position = group.Transform.Position, LodCount = group.LODCount, MaxLODBias = group.maxLODBias };
            for (int level = 0; level < Math.Min(group.LODCount, DistanceLODCalcJob.MaxLevels); level++)
            {
                entry.Thresholds[level] = group.lods[level].distanceFromCamera;
            }
        }
    }
}
