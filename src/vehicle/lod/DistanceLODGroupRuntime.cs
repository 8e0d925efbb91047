using System.Numerics;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A large thing in the world that gets finer as the camera comes near. Only its coarsest level is part of its template; the others are loaded and go again.</summary>
public class DistanceLODGroupRuntime : Component, IHiZCulled
{
    /// <summary>The nearest first.</summary>
    public LODRuntime[] lods = [];

    /// <summary>The coarsest level that the device's bias may put in place of the nearest; 0 is no limit.</summary>
    public int maxLODBias;

    private readonly Dictionary<string, IInstantiateOperation> _loads = [];
    private readonly List<MeshRenderer> _lastRenderers = [];
    private bool _isHiZCulled;

    public int LODCount => lods.Length;

    /// <summary>The level that is shown; as many as there are levels for none.</summary>
    public int CurLOD { get; protected set; } = -1;

    /// <summary>The level that was asked for last.</summary>
    protected int WantedLOD { get; private set; } = -1;

    /// <summary>From what authors set up; the last level has no location.</summary>
    public void InitFromDistanceLODGroup(DistanceLODGroup group, List<string> lodAssetPathList)
    {
        int last = group.LodCount - 1;
        lods = [.. group.lods.Select((lod, i) => new LODRuntime(lod.distanceFromCamera, i == last ? null : lodAssetPathList[i]))];
        maxLODBias = group.maxLODWithBias == MaxLODWithBias.None ? last : Math.Min((int)group.maxLODWithBias - 1, last);
    }

    /// <summary>Asks for a level; as many as there are levels shows nothing.</summary>
    public virtual void UpdateState(int lod)
    {
        if (lod == CurLOD || lod == WantedLOD)
        {
            return;
        }

        int none = LODCount;
        if (lod < none)
        {
            lods[lod].SetState(true, lod, lod);
            if (WantedLOD != none && WantedLOD != lod && WantedLOD != CurLOD)
            {
                lods[WantedLOD].SetState(false, WantedLOD, lod);
            }

            WantedLOD = lod;
            return;
        }

        if (WantedLOD != none)
        {
            lods[WantedLOD].SetState(false, WantedLOD, none);
            WantedLOD = none;
        }

        if (CurLOD != none)
        {
            lods[CurLOD].SetState(false, CurLOD, none);
            CurLOD = none;
        }
    }

    public virtual void OnLoadLOD(LODRuntime lodRuntime, int thisLOD, int willLOD, Action? onFinish)
    {
        string path = lodRuntime.lodAssetPath ?? "";
        if (_loads.ContainsKey(path))
        {
            Log.Warning($"{path}怎么已经在加载了!", this);
        }
        else if (DistanceLODGroupManager.Instance.PerfMgr is { } loader)
        {
            _loads[path] = loader.InstantiateWithCallback(path, made => Show(made, lodRuntime, thisLOD, willLOD, onFinish));
        }
        else
        {
            Log.Warning("DistanceLODGroupManager.Instance.PerfMgr is null", this);
        }
    }

    public virtual void OnLoadLastLOD(LODRuntime lodRuntime, int thisLOD, int willLOD)
    {
        ShowLast(true);
        OnDisableCurrentLOD(willLOD);
    }

    public virtual void OnUnloadLOD(LODRuntime lodRuntime, int thisLOD, int willLOD)
    {
        if (Transform.Find($"LOD{thisLOD}") is { } level)
        {
            Destroy(level.SceneObject);
        }
        else
        {
            Log.Warning($"{Name} 找不到 LOD{thisLOD} 去卸载", this);
        }
    }

    public virtual void OnUnloadLastLOD(LODRuntime lodRuntime, int thisLOD, int willLOD) => ShowLast(false);

    public virtual void OnCancelLoadingLOD(LODRuntime lodRuntime, int lod)
    {
        if (_loads.Remove(lodRuntime.lodAssetPath ?? "", out IInstantiateOperation? load))
        {
            load.Cancel();
        }
    }

    /// <summary>What hides behind hills is not drawn, whatever its level.</summary>
    public virtual void OnHiZCull(bool isCulled) => _isHiZCulled = isCulled;

    /// <summary>A new level is seen: the one before goes.</summary>
    protected void OnDisableCurrentLOD(int willLOD)
    {
        if (willLOD != CurLOD && CurLOD != LODCount)
        {
            lods[CurLOD].SetState(false, CurLOD, willLOD);
        }

        CurLOD = willLOD;
    }

    /// <summary>Only the last level is there.</summary>
    protected void ResetLevels()
    {
        CurLOD = LODCount - 1;
        WantedLOD = LODCount;
        for (int i = 0; i < lods.Length; i++)
        {
            lods[i].Reset(this, i == lods.Length - 1);
        }
    }

    protected override void OnCreated()
    {
        ResetLevels();
        if (LODCount > 1 && maxLODBias == 0)
        {
            maxLODBias = LODCount - 1;
        }

        string last = $"LOD{LODCount - 1}";
        foreach (Transform node in SceneObject.GetComponentsInChildren<Transform>())
        {
            if (node.Name == last)
            {
                _lastRenderers.AddRange(node.SceneObject.GetComponents<MeshRenderer>());
            }
        }

        if (_lastRenderers.Count == 0)
        {
            Log.Error($"没有最后一级LOD，请检查{Name}", this);
        }

        ShowLast(true);
    }

    protected override void OnEnabled() => DistanceLODGroupManager.Instance.AddLODGroup(this);

    protected override void OnDisabled() => DistanceLODGroupManager.Instance.RemoveLODGroup(this);

    private void Show(SceneObject? made, LODRuntime lodRuntime, int thisLOD, int willLOD, Action? onFinish)
    {
        // Without an object the level stays open, until another one is asked for.
        if (!made)
        {
            return;
        }

        if (IsDestroyed)
        {
            Destroy(made);
            return;
        }

        if (lodRuntime.CurState == LODRuntime.State.Loading)
        {
            made.Name = $"LOD{thisLOD}";
            made.Transform.SetParent(Transform, keepWorldPose: false);
            made.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            made.Transform.LocalScale = Vector3.One;
            OnDisableCurrentLOD(willLOD);
            foreach (MeshRenderer renderer in made.GetComponentsInChildren<MeshRenderer>())
            {
                renderer.RenderMask = _isHiZCulled ? 0 : 1;
            }
        }
        else
        {
            Destroy(made);
        }

        onFinish?.Invoke();
        _loads.Remove(lodRuntime.lodAssetPath ?? "");
    }

    private void ShowLast(bool isShown)
    {
        foreach (MeshRenderer renderer in _lastRenderers)
        {
            renderer.Enabled = isShown;
        }
    }
}
