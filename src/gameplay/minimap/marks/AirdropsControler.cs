using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Crates from the sky: in the air an icon with a line behind it, on the ground another one.</summary>
public sealed class AirdropsControler : MinimapControler
{
    private const string Sprites = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Sprite/";

    private readonly IconPairs _landed;
    private readonly IconPairs _flying;
    private readonly Dictionary<int, Flight> _flights = [];

    public AirdropsControler()
    {
        _landed = new IconPairs(this, "AirdropMinimapItem", "AirdropBigmapItem", EMarkPointType.Airdrop);
        _flying = new IconPairs(this, "AirdropStartMinimapItem", "AirdropStartBigmapItem");
    }

    /// <summary>In the last race nobody can take them.</summary>
    private static bool AreOver => PlayManager.Ins?.InFinalState() == true;

    public int[] AirDropIds => [.. _landed.Small.Keys];

    public override void OnEnable()
    {
        Registry.ListenWhileEnabled(GameplayEvent.SHOW_MINIMAP_AIRDROP_START_ICON, OnShowMinimapAirDropStartIcon);
        Registry.ListenWhileEnabled(GameplayEvent.SHOW_MINIMAP_AIRDROP_ICON, OnShowMinimapAirDropIcon);
        Registry.ListenWhileEnabled(EventName.HIDE_MINIMAP_AIRDROP_START_ICON, OnHideMinimapAirDropStartIcon);
        Registry.ListenWhileEnabled(EventName.DISABLE_MINIMAP_AIRDROP_ICON, OnDisableMinimapAirDropIcon);
        Registry.ListenWhileEnabled(EventName.HIDE_MINIMAP_AIRDROP_ICON, _landed.Remove);
        Registry.ListenWhileEnabled(EventName.MarkPointStateUpdate, _landed.HideMarked);
        Registry.ListenWhileEnabled(EventName.SHOW_CIRCLE_DISABLING_DUEL, OnFinalDuelStart);
    }

    public override void Update()
    {
        foreach ((int id, Flight flight) in _flights)
        {
            if (flight.Crate && flight.Model.State == (int)AirdropState.AirdropStatePrepare)
            {
                Vector3 now = flight.Crate.Transform.Position;
                _flying.Small[id].Transform.Position = _flying.Big[id].Transform.Position = now;
                flight.Draw(now);
            }
        }
    }

    /// <summary>-1 for an icon of something else.</summary>
    public int GetAirDropId(MinimapItem minimapItem, bool bigMap) => _landed.IdOf(minimapItem, bigMap);

    private void OnShowMinimapAirDropStartIcon(AirdropInfoModelData model, AirdropItem crate)
    {
        int id = model.Id;
        OnHideMinimapAirDropStartIcon(id);
        if (AreOver)
        {
            return;
        }

        Vector3 start = model.StartPos.ToVector3() with { Y = crate.FlyHeight };
        _flying.Add(id, start);
        if (_flying.Small.ContainsKey(id) && MinimapUtils.Make<MinimapLine>("AirDropLineMinimapItem", RootTransform) is { } small
            && MinimapUtils.Make<MinimapLine>("AirDropLineBigmapItem", RootTransform) is { } big)
        {
            _flights[id] = new Flight(model, crate, start, small, big);
        }
    }

    private void OnShowMinimapAirDropIcon(AirdropInfoModelData model, AirdropItem crate)
    {
        int id = model.Id;
        if (AreOver)
        {
            return;
        }

        _landed.Add(id, model.Pos.ToVector3() with { Y = crate.FlyHeight });
    }

    private void OnHideMinimapAirDropStartIcon(int id)
    {
        _flying.Remove(id);
        if (_flights.Remove(id, out Flight? flight))
        {
            flight.Remove();
        }
    }

    private void OnDisableMinimapAirDropIcon(int id)
    {
        if (_landed.Small.TryGetValue(id, out MinimapItem? small))
        {
            small.Sprite = Kernel.Inst.Assets!.Load<Sprite>(Sprites + "ui_map_item_air_drop_disable.png");
            _landed.Big[id].Sprite = Kernel.Inst.Assets.Load<Sprite>(Sprites + "Airdrop_disable.png");
        }
    }

    private void OnFinalDuelStart()
    {
        foreach (int id in AirDropIds)
        {
            _landed.Remove(id);
        }

        foreach (int id in _flights.Keys.ToArray())
        {
            OnHideMinimapAirDropStartIcon(id);
        }
    }

    /// <summary>The way that a crate has come.</summary>
    private sealed class Flight(AirdropInfoModelData model, AirdropItem crate, Vector3 start, MinimapLine small, MinimapLine big)
    {
        private readonly Vector3[] _way = [start, start];

        public AirdropInfoModelData Model => model;

        public AirdropItem Crate => crate;

        public void Draw(Vector3 to)
        {
            _way[1] = to;
            small.SetPositions(_way);
            big.SetPositions(_way);
        }

        public void Remove()
        {
            EngineObject.Destroy(small.SceneObject);
            EngineObject.Destroy(big.SceneObject);
        }
    }
}
