using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;
using Transform = Tovan.Engine.Transform;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A team mate who is out, and what it costs to bring him back.</summary>
public sealed class UIShopRebornItem
{
    // Metres ahead of the own car, for maps whose shops have no places for new cars.
    private const int FirstTry = 8;
    private const int LastTry = 80;
    private const float ProbeHeight = 100;

    private readonly GameShopPanel _shop;
    private readonly ReviveRowParts _parts;
    private PlayerModelData? _player;
    private int m_ShopIndex;

    public UIShopRebornItem(Transform row, GameShopPanel shop)
    {
        _shop = shop;
        _parts = new ReviveRowParts(row);
        _parts.BtnCoin.Clicked.Add(OnBtnCoinClick);
        _parts.BtnCoinInsufficient.Clicked.Add(static () => Tip.Show(Texts.Of("GameTip.18")));
    }

    /// <summary>A team mate is out, and there is gold enough to bring him back.</summary>
    public static bool CanReviveAnybody => IsPaid && DataUtils.PlayerDatas.Values.Any(static player => IsOffered(player) && IsThere(player));

    private static bool IsPaid => Cost > 0 && DataUtils.MyData?.Gold >= Cost;

    private static int Cost => DataUtils.configData?.ReviveCost.Value ?? 0;

    /// <summary>Whoever has left for good stays out.</summary>
    internal static bool IsOffered(PlayerModelData player) =>
        player.Team.Value == DataUtils.MyData?.Team.Value && !player.IsSelf && player.IsOut() && player.OnlineState != (int)OnlineState.OnlineStateExit;

    /// <summary>Whose game is closed cannot drive; he may come back.</summary>
    private static bool IsThere(PlayerModelData player) => player.OnlineState != (int)OnlineState.OnlineStateDisconnected;

    /// <param name="row">From 0.</param>
    public void SetData(PlayerModelData player, int shopIndex, int row)
    {
        HudKeys.Give(_parts.BtnCoin, KeyBindings.Revive(row), _parts.Cap);
        _player = player;
        m_ShopIndex = shopIndex;
        bool isThere = IsThere(player);
        bool isOut = !player.IsAlive() && !player.IsSelf && isThere;
        _parts.BtnCoin.SceneObject.SetActive(isOut && IsPaid);
        _parts.BtnCoinInsufficient.SceneObject.SetActive(isOut && Cost > 0 && !IsPaid);
        _parts.TextNoReborn.SceneObject.SetActive(!isThere || (isOut && Cost < 1));
        _parts.TextNoReborn.Value = Texts.Of(isThere ? "GameShopPanel.NoRevival" : "GameShopPanel.Away");
        _parts.Price.Value = _parts.TooMuch.Value = Coins.Of(Cost);
        _parts.Die.SceneObject.SetActive(!isThere);
        UIUtils.ShowTeamIndexIcon(_parts.TeamIndexBg, player.Index, UIUtils.TeamIndexSpriteType.Teammate);
        _parts.PlayerNickName.Value = player.Nickname;
    }

    private void OnBtnCoinClick()
    {
        if (Cost < 0)
        {
            Tip.Show(Texts.Of("UIShopRebornItem.cs_1"));
        }
        else if (_player is { } mate && FindPlace() is { } place)
        {
            _parts.BtnCoin.IsInteractable = false;
            GameLogicConnection.Inst?.RequestPurchaseReborn(mate.Uid, m_ShopIndex, place, Vector3.Zero, Quaternion.Identity, _ =>
            {
                _parts.BtnCoin.IsInteractable = true;
                Kernel.Event.Invoke(default(GamingPurchaseRebornSuccess));
                _shop.RefreshCoin();
            }, code =>
            {
                _parts.BtnCoin.IsInteractable = true;
                GameShopPanel.TellRefusal(code, Cost, Texts.Of("GameShopPanel.CannotReturn", mate.Nickname));
            });
        }
    }

    private Vector3? FindPlace()
    {
        MapPoint[][]? shops = Kernel.Inst.GetModule<IGameplayConfig>()?.ShopBornPositions(DataUtils.GameMode)?.points;
        if (shops is not null && (uint)m_ShopIndex < shops.Length && shops[m_ShopIndex] is { Length: > 0 } places)
        {
            return places[RandomSource.Shared.Range(0, places.Length)].position?.ToVector3();
        }

        if (DataUtils.MyData?.GetCar() is not { } car)
        {
            return null;
        }

        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, car.LogicTransform.Rotation);
        for (int metres = FirstTry; metres <= LastTry; metres += FirstTry)
        {
            Vector3 above = car.LogicTransform.Position + new Vector3(0, ProbeHeight, 0) + (ahead * metres);
            if (PhysicsWorld.Raycast(above, -Vector3.UnitY, out RayHit ground, 2 * ProbeHeight, Layers.GroundMask))
            {
                return ground.Point + new Vector3(0, 0.05f, 0);
            }
        }

        return null;
    }
}
