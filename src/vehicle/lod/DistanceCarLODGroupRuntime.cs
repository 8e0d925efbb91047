using System.Numerics;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A car's levels of detail: parts stay and get other meshes. The coarsest ones are those of the template.</summary>
public sealed class DistanceCarLODGroupRuntime : DistanceLODGroupRuntime
{
    private const string FinestFormat = "Assets/Vantorra/Art/Car/{0}/SM_Car_{0}_{1}.mesh";
    private const string LevelFormat = "Assets/Vantorra/Art/Car/{0}_LOD{{0}}/SM_Car_{0}_LOD{{0}}_{1}.mesh";

    /// <summary>The number of the model; 0 takes it from the location of the first level.</summary>
    public int carIdArt;

    private readonly List<CarPart> _parts = [];

    // A map for each level; a cancelled one is replaced, so that late answers find themselves unwanted.
    private Dictionary<string, ILoadAssetOperation?>[] _loads = [];

    /// <summary>It is the local player's.</summary>
    [Transient]
    public bool IsSelf { get; set; }

    /// <summary>Metres from the camera in the last frame.</summary>
    [Transient]
    public float Distance { get; set; }

    /// <summary>Where it was in the last frame; not a number for one that has just taken another's place.</summary>
    [Transient]
    internal Vector3 LastPlace { get; set; }

    /// <summary>Share of its size in which it is shown: it comes out of the horizon, as if it had driven from farther away.</summary>
    [Transient]
    internal float Growth
    {
        get;
        set
        {
            // A car without any size would have no direction to light it by.
            const float Least = 0.02f;
            field = value;
            Transform.LocalScale = new Vector3(MathF.Max(value, Least));
        }
    } = 1;

    /// <summary>All parts have the meshes of a new level.</summary>
    public Action? OnFinishLoadLOD { get; set; }

    /// <summary>The node itself, or the first below it with this name.</summary>
    public static Transform? FindByName(Transform node, string name) => node.Name == name ? node : node.FindDeep(name);

    /// <summary>For models whose finer level is an object of its own: takes meshes and materials over from it, by name.</summary>
    public void CopyAllRendererToCar(SceneObject? carLOD)
    {
        if (!carLOD)
        {
            return;
        }

        foreach (MeshRenderer source in carLOD.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
        {
            if (FindByName(Transform, source.Name) is { } target && target.SceneObject.GetComponent<MeshRenderer>() is { } renderer)
            {
                renderer.Mesh = source.Mesh;
                renderer.Material = source.Material;
                target.SceneObject.SetActive(true);
            }
        }

        foreach (MeshRenderer own in SceneObject.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
        {
            if (own.Name != "DecalShadowProjector" && FindByName(carLOD.Transform, own.Name) is null)
            {
                own.SceneObject.SetActive(false);
            }
        }
    }

    public override void OnLoadLOD(LODRuntime lodRuntime, int thisLOD, int willLOD, Action? onFinish)
    {
        Dictionary<string, ILoadAssetOperation?> loads = _loads[thisLOD];
        if (loads.Count > 0)
        {
            return;
        }

        int missing = _parts.Count;
        foreach (IGrouping<string, CarPart> parts in _parts.GroupBy(part => thisLOD == 0 ? part.Finest : string.Format(part.Level, thisLOD)).ToArray())
        {
            string location = parts.Key;
            if (!Assets.Exists(location))
            {
                // Such a part looks the same in this level.
                Count(parts.Count());
                continue;
            }

            loads[location] = null;
            if (!IsSelf && DistanceLODGroupManager.Instance.PerfMgr is { } loader)
            {
                ILoadAssetOperation load = loader.LoadWithCallback<Mesh>(location, mesh => Give(parts, mesh));
                if (loads.ContainsKey(location))
                {
                    loads[location] = load;
                }
            }
            else
            {
                // Right before his eyes a player would see each part come.
                Give(parts, Assets.Load<Mesh>(location));
            }
        }

        void Give(IGrouping<string, CarPart> parts, Mesh? mesh)
        {
            loads.Remove(parts.Key);
            if (IsDestroyed || !mesh || !ReferenceEquals(loads, _loads[thisLOD]))
            {
                return;
            }

            foreach (CarPart part in parts)
            {
                if (part.Renderer)
                {
                    part.Renderer.Mesh = mesh;
                }
            }

            Count(parts.Count());
        }

        void Count(int arrived)
        {
            missing -= arrived;
            if (missing == 0)
            {
                OnDisableCurrentLOD(willLOD);
                CurLOD = thisLOD;
                onFinish?.Invoke();
                OnFinishLoadLOD?.Invoke();
            }
        }
    }

    public override void OnLoadLastLOD(LODRuntime lodRuntime, int thisLOD, int willLOD) => OnLoadLOD(lodRuntime, thisLOD, willLOD, null);

    /// <summary>Meshes are shared; they stay on the car until others take their place.</summary>
    public override void OnUnloadLOD(LODRuntime lodRuntime, int thisLOD, int willLOD)
    {
    }

    /// <summary>It counts as loaded at once, so its meshes may still be on their way.</summary>
    public override void OnUnloadLastLOD(LODRuntime lodRuntime, int thisLOD, int willLOD) => OnCancelLoadingLOD(lodRuntime, thisLOD);

    public override void OnCancelLoadingLOD(LODRuntime lodRuntime, int lod)
    {
        Dictionary<string, ILoadAssetOperation?> loads = _loads[lod];
        _loads[lod] = [];
        foreach (ILoadAssetOperation? load in loads.Values)
        {
            load?.Cancel();
        }
    }

    protected override void OnCreated()
    {
        ResetLevels();
        _loads = [.. lods.Select(static _ => new Dictionary<string, ILoadAssetOperation?>())];
        if (lods.Length == 0 || string.IsNullOrEmpty(lods[0].lodAssetPath))
        {
            Kernel.Log.Error("{0} 没有LOD0", Name);
            return;
        }

        try
        {
            int model = carIdArt > 0 ? carIdArt : int.Parse(lods[0].lodAssetPath!.Split('/')[^1].Split('.')[0].Split('_')[1]);
            AddParts(model, "View", isCoarse: true);
            AddParts(model, "Wheels", isCoarse: false);
        }
        catch (Exception error) when (error is FormatException or IndexOutOfRangeException or OverflowException)
        {
            Kernel.Log.Error("{0} 该物件配置有问题 {1}", Name, error.Message);
        }
    }

    protected override void OnEnabled()
    {
        ResetLevels();
        DistanceCarLODGroupManager.Instance?.AddLODGroup(this);
    }

    protected override void OnDisabled()
    {
        DistanceCarLODGroupManager.Instance?.RemoveLODGroup(this);
        Growth = 1;
        ResetLevels();
    }

    private void AddParts(int model, string folder, bool isCoarse)
    {
        Transform parent = Transform.Find(folder) ?? throw new FormatException($"there is no '{folder}'");
        foreach (MeshRenderer renderer in parent.SceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            string mesh = renderer.Mesh ? renderer.Mesh.Name : "";
            int level = mesh.IndexOf("LOD", StringComparison.Ordinal);
            if (level < 0 && isCoarse)
            {
                Kernel.Log.Error("{0} 很可能默认用的不是最后一级LOD {1}", Name, mesh);
            }

            // SM_Car_1_LOD2_Body: the part is what follows the level's digit.
            string part = level >= 0 ? mesh[(level + 5)..] : mesh.Split('_')[^1];
            _parts.Add(new CarPart(renderer, string.Format(FinestFormat, model, part), string.Format(LevelFormat, model, part)));
        }
    }

    private sealed record CarPart(MeshRenderer Renderer, string Finest, string Level);
}
