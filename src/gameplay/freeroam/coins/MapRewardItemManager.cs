using Tovan.Core;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Common.AOI;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The money that lies about. The server says once which points hold some for this player; those near the car and in the picture are shown.</summary>
public sealed class MapRewardItemManager : Component
{
    /// <summary>Metres.</summary>
    public const float AOI_RANGE = 200;

    private const int MostTries = 6;
    private const int MostIdle = 100;

    /// <summary>Glitter costs; simple machines do without.</summary>
    private const EGraphicsLevel LowestForGlitter = EGraphicsLevel.UltraHDR;

    // By the kind of money.
    private static readonly string[] _prefabPath = [.. Names("Assets/Vantorra/BundleResources/MapRewardItem/money_{0}.prefab")];
    private static readonly string[] _effectPrefabPath = [.. Names("Assets/Vantorra/Art/VFX/Effect/Prefabs/ObjectBreakage/money_{0}_EF.prefab")];
    private static readonly int[] s_prepared = [50, 20, 20];

    private readonly Dictionary<int, RewardPoint> _data = [];
    private readonly Dictionary<int, SceneObject> _items = [];
    private readonly ObjectPool<SceneObject>[] _pools = new ObjectPool<SceneObject>[s_prepared.Length];
    private ThingsInSight? _inSight;

    /// <summary>Points that still hold money.</summary>
    public int Count => _data.Count;

    /// <summary>Ends when the points are there. Without an answer the player drives without money on the track; a broken line asks again when it is back.</summary>
    public async GameTask Init()
    {
        SyncFreeRoamRewardRsp? reply = null;
        for (int i = 0; reply is null && i < MostTries; i++)
        {
            if (GameLogicConnection.Inst?.IsConnected() != true)
            {
                break;
            }

            reply = await Ask();
            if (reply is null)
            {
                Kernel.Log.Error("MapRewardItemManager Init fail");
            }
        }

        if (reply is null)
        {
            this.Listen(EventName.GameConnectionOpen, () => Retry().Forget());
            return;
        }

        Lay(reply);
    }

    /// <summary>The player has touched one.</summary>
    internal void Take(int id)
    {
        HideItem(id);
        _inSight!.Exit(id);
    }

    /// <summary>It was not his.</summary>
    internal void PutBack(int id) => _inSight!.Enter(id, _data[id].pos);

    protected override void OnFrame() => _inSight?.Update(Clock.DeltaTime);

    protected override void OnDestroyed()
    {
        foreach (ObjectPool<SceneObject>? pool in _pools)
        {
            pool?.Clear();
        }
    }

    private static IEnumerable<string> Names(string location) => new[] { "a", "b", "c" }.Select(kind => string.Format(location, kind));

    /// <summary>Null without an answer, also when the line breaks meanwhile: nobody answers then.</summary>
    private async GameTask<SyncFreeRoamRewardRsp?> Ask()
    {
        bool isAnswered = false;
        SyncFreeRoamRewardRsp? reply = null;
        GameLogicConnection line = GameLogicConnection.Inst!;
        line.SyncFreeRoamRewardReq(new SyncFreeRoamRewardReq(), answer => (isAnswered, reply) = (true, answer));
        await GameTask.Until(() => isAnswered || !line.IsConnected(), DestroyToken);
        return reply;
    }

    private async GameTask Retry()
    {
        if (_data.Count == 0 && GameLogicConnection.Inst?.IsConnected() == true && await Ask() is { } reply && _data.Count == 0)
        {
            Lay(reply);
        }
    }

    private void Lay(SyncFreeRoamRewardRsp reply)
    {
        RewardArea[] areas = Kernel.Inst.GetModule<IGameplayConfig>()?.RewardPointsConfig(DataUtils.GameMode)?.area ?? [];
        if (GamePlay.PlayManager.Ins?.RewardItemZone is not { } zone)
        {
            return;
        }

        MakePools();
        _inSight = new ThingsInSight(zone, AOI_RANGE, ShowItem, HideItem);
        int id = 0;
        for (int z = 0; z < Math.Min(areas.Length, reply.ZoneList.Count); z++)
        {
            int l = reply.ZoneList[z].LineIndex;
            if (l < 0 || l >= (areas[z].lines?.Length ?? 0))
            {
                continue;
            }

            RewardPoint[] points = areas[z].lines![l].points ?? [];
            for (int k = 0; k < Math.Min(points.Length, reply.ZoneList[z].ReceivedList.Count); k++)
            {
                if (!reply.ZoneList[z].ReceivedList[k])
                {
                    RewardPoint point = points[k];
                    (point.zone, point.line, point.index) = (z, l, k);
                    _data.Add(++id, point);
                    _inSight.Enter(id, point.pos);
                }
            }
        }

        this.Listen(EventName.SETUP_CAR_AOI, _inSight.LookFrom);
        this.Listen(EventName.REFRESH_NEUTRAL_AOI, _inSight.Follow);
        if (CarManager.Instance?.selfPlayerView?.Transform() is { } car)
        {
            _inSight.LookFrom(car.Position.X, car.Position.Z);
        }
    }

    private void ShowItem(int id)
    {
        if (_items.ContainsKey(id) || !_data.TryGetValue(id, out RewardPoint? point))
        {
            return;
        }

        SceneObject model = _pools[(int)point.type].Get();
        MapRewardItem item = model.GetComponent<MapRewardItem>()!;
        (item.Manager, item.POIID, item.Zone, item.Line, item.Index) = (this, id, point.zone, point.line, point.index);
        item.EffectLocation = _effectPrefabPath[(int)point.type];
        item.StayParticle?.SetActive(Kernel.Inst.GetModule<IDeviceInfoManager>()?.GetGraphicsLevel() >= LowestForGlitter);
        model.Transform.SetPose(point.pos, point.rot);
        model.SetActive(true);
        _items.Add(id, model);
    }

    private void HideItem(int id)
    {
        if (_items.Remove(id, out SceneObject? model))
        {
            _pools[(int)_data[id].type].Release(model);
        }
    }

    private void MakePools()
    {
        for (int kind = 0; kind < _pools.Length; kind++)
        {
            SceneObject template = Kernel.Inst.Assets!.Load<SceneObject>(_prefabPath[kind])!;
            _pools[kind] = new ObjectPool<SceneObject>(
                () => SceneObject.Instantiate(template, Transform), null, static model => model.SetActive(false), static model => Destroy(model), collectionCheck: false, 20, MostIdle);
            SceneObject[] made = new SceneObject[s_prepared[kind]];
            for (int i = 0; i < made.Length; i++)
            {
                made[i] = _pools[kind].Get();
            }

            foreach (SceneObject model in made)
            {
                _pools[kind].Release(model);
            }

            string effect = _effectPrefabPath[kind];
            if (Kernel.Inst.GetModule<IPerformanceManager>() is { } pools && Kernel.Inst.Assets.Load<SceneObject>(effect) is { } burst)
            {
                pools.SetupPool(burst, effect, null, null, static one => Destroy(one), 3, 10);
            }
        }
    }
}
