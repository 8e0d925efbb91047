using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Common.AOI;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using NeutralConfig = cfg.NeutralConfig;
using Transform = Tovan.Engine.Transform;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The things that can be smashed for gold. Server and clients draw the same ones from one seed; only what is gone is told.</summary>
public class NeutralView : TrackView<NeutralData, GameData>
{
    // Metres.
    private const float AOI_RANGE = 200;
    private const float HitRange = 4;

    internal const string neutralItemPrefabPath = "Assets/Vantorra/BundleResources/Waypoint/NeutralItem.prefab";
    private const int MostIdle = 20;

    private readonly Dictionary<int, NeutralItem> _neutralItems = [];
    private readonly Dictionary<int, ObjectPool<SceneObject>> _modelPool = [];
    private readonly List<_Data> _allNeutrals = [];
    private ObjectPool<NeutralItem>? _pool;
    private ThingsInSight? _inSight;
    private Transform? neutralParent;

    public override void OnInit(NeutralData? data)
    {
        base.OnInit(data);
        if (data is null || PlayManager.Ins is not { Roots: { } roots, NeutralZone: { } zone })
        {
            return;
        }

        neutralParent = roots["View_Neutral"];
        _pool = new ObjectPool<NeutralItem>(
            MakeItem,
            actionOnRelease: static item => item.SceneObject.SetActive(false),
            actionOnDestroy: static item => EngineObject.Destroy(item.SceneObject),
            maxSize: MostIdle);
        _inSight = new ThingsInSight(zone, AOI_RANGE, ShowItem, HideItem);
        data.OnNeutralChange = OnNeutralChange;
        Draw();
        this.Listen(EventName.REFRESH_NEUTRAL_AOI, _inSight.Follow);
        this.Listen(EventName.SETUP_CAR_AOI, _inSight.LookFrom);
        this.Listen(EventName.REQ_KILL_NEUTRAL_SUCCESS, Forget);
        this.Listen(EventName.ON_FINAL_RACE_TO_HIDE, HideAll);
    }

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        _inSight?.Update(dt);
    }

    public override void OnRemove()
    {
        if (bindDataObject is { } data)
        {
            data.OnNeutralChange = null;
        }

        base.OnRemove();
        _pool?.Dispose();
        foreach (ObjectPool<SceneObject> models in _modelPool.Values)
        {
            models.Dispose();
        }
    }

    protected override void OnWaiting()
    {
        base.OnWaiting();
        CreateAndSetup();
    }

    protected override void CreateAndSetup()
    {
        if (DataUtils.finalDuelData?.State.Value == (int)FinalState.FinalStateRunning)
        {
            Kernel.Log.Debug("最终决赛已经开始 不生成中立单位");
            return;
        }

        for (int i = 0; i < _allNeutrals.Count; i++)
        {
            if (!IsNeutralDestroyed(i))
            {
                _inSight!.Enter(i + 1, _allNeutrals[i].Pos);
            }
        }
    }

    /// <summary>Draws the list from the seed. Each draw counts: the server knows the things by their index.</summary>
    private void Draw()
    {
        GameMode mode = (GameMode)curGameMode;
        if (Kernel.Inst.GetModule<IGameplayConfig>() is not { } config || config.NeutralPOIConfig(mode)?.area_list is not { } areas)
        {
            return;
        }

        MapPoint[] places = config.NeutralPositions(mode)?.points ?? [];
        FSeed random = new(DataUtils.NeutralRandomSeed);
        List<int> left = [];
        foreach (POIArea area in areas)
        {
            left.Clear();
            left.AddRange(area.points ?? []);
            foreach (RandomWeightData kind in area.CountRandom)
            {
                if (config.Tables.NeutralConfigs.GetOrDefault(kind.Weight) is not { } row)
                {
                    continue;
                }

                for (int i = 0; i < kind.Data && left.Count > 0; i++)
                {
                    int place = RandomWeightData.FRandomListNoRepeat(random, left);
                    if (place < places.Length)
                    {
                        _allNeutrals.Add(new _Data(row, places[place].position!.ToVector3()));
                    }
                }
            }
        }
    }

    private bool IsNeutralDestroyed(int index) => bindDataObject?.States is { } states && index < states.Length && states[index];

    private NeutralItem MakeItem()
    {
        SceneObject? made = Kernel.Inst.Assets?.InstantiateSync(neutralItemPrefabPath, neutralParent);
        return made?.GetComponent<NeutralItem>() ?? new SceneObject(nameof(NeutralItem)).AddComponent<NeutralItem>();
    }

    private void ShowItem(int id)
    {
        int index = id - 1;
        if (IsNeutralDestroyed(index) || _neutralItems.ContainsKey(id))
        {
            return;
        }

        _Data neutral = _allNeutrals[index];
        NeutralItem item = _pool!.Get();
        _neutralItems[id] = item;
        item.SceneObject.Name = $"NeutralItem_{index}";
        item.AoiId = id;
        item.NeutralIndex = index;
        item.ConfigId = neutral.Config.ConfigId;
        item.Level = neutral.Config.Level;
        item.SetPosition(neutral.Pos);
        item.SceneObject.SetActive(true);
        item.HitRadius = HitRange;
        item.OnAddFromAOI(ModelsOf(neutral.Config));
    }

    private void HideItem(int id)
    {
        if (!_neutralItems.Remove(id, out NeutralItem? item))
        {
            return;
        }

        item.OnRemoveFromAOI(_modelPool[item.ConfigId]);
        item.AoiId = item.NeutralIndex = item.ConfigId = -1;
        item.SetPosition(null);
        _pool!.Release(item);
    }

    private ObjectPool<SceneObject> ModelsOf(NeutralConfig config)
    {
        if (!_modelPool.TryGetValue(config.ConfigId, out ObjectPool<SceneObject>? models))
        {
            _modelPool[config.ConfigId] = models = new ObjectPool<SceneObject>(
                () => Kernel.Inst.Assets?.InstantiateSync(config.Model, neutralParent) ?? new SceneObject("Missing model"),
                actionOnGet: static model => model.SetActive(true),
                actionOnRelease: model =>
                {
                    model.SetActive(false);
                    model.Transform.SetParent(neutralParent);
                },
                actionOnDestroy: static model => EngineObject.Destroy(model),
                maxSize: MostIdle);
        }

        return models;
    }

    /// <summary>It is gone; who smashed it has seen the gold already.</summary>
    private void Forget(int index)
    {
        HideItem(index + 1);
        _inSight!.Exit(index + 1);
    }

    private void OnNeutralChange(int index)
    {
        if (!IsNeutralDestroyed(index))
        {
            return;
        }

        if (_neutralItems.TryGetValue(index + 1, out NeutralItem? item))
        {
            NeutralItem.PlayCoinExplosionEffect(item.Transform.Position, default, 1);
        }

        Forget(index);
    }

    private void HideAll()
    {
        for (int i = 0; i < _allNeutrals.Count; i++)
        {
            Forget(i);
        }
    }

    private readonly record struct _Data(NeutralConfig Config, Vector3 Pos);
}
