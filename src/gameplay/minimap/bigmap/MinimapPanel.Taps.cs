using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

// A tap marks what lies there, or takes the own mark away.
public partial class MinimapPanel
{
    private (Vector3 Place, double Time) _lastTap;

    private void OnTap(Vector2 screenPoint)
    {
        if (DataUtils.MyData is not { } self || self.IsOut() || !View.TryGetPlace(screenPoint, out Vector3 place))
        {
            return;
        }

        if (GameRuntimeConfig.EnableDebug)
        {
            Kernel.Event.Invoke(EventName.DEBUG_SET_SELF_POS, place);
        }

        if (self.InPK() || DataUtils.CurPlayerData?.InFinalPK() == true)
        {
            return;
        }

        if (View.ItemAt(screenPoint) is { } item)
        {
            OnClickMinimapItem(item);
            return;
        }

        Mark(EMarkPointType.Custom, place, -1);
        Kernel.Event.Invoke(new GamingMinimapItemClick(EMarkPointType.Custom));
    }

    private void OnClickMinimapItem(MinimapItem item)
    {
        if (Maps is not { } maps)
        {
            return;
        }

        Vector3 place = item.Transform.Position;
        if (Clock.UnscaledTime - _lastTap.Time <= PointerRoad.DoubleClickSeconds && Vector3.Distance(place, _lastTap.Place) < 1)
        {
            // It would undo what the first one has done.
            return;
        }

        _lastTap = (place, Clock.UnscaledTime);
        string name = item.Name;
        ShopsControler shops = maps.GetMinimapControler<ShopsControler>()!;
        AirdropsControler airdrops = maps.GetMinimapControler<AirdropsControler>()!;
        TeammateMarkPointControler mates = maps.GetMinimapControler<TeammateMarkPointControler>()!;
        if (name is "ShopDestBigmapItem" or "AirdropDestBigmapItem")
        {
            RemoveMark();
        }
        else if (name == "ShopBigmapItem")
        {
            Mark(EMarkPointType.Shop, place, shops.GetShopId(item, bigMap: true));
        }
        else if (name == "TeammateShopDestBigmapItem")
        {
            Mark(EMarkPointType.Shop, place, mates.GetShopMarkId(item, bigMap: true));
        }
        else if (name == "AirdropBigmapItem")
        {
            Mark(EMarkPointType.Airdrop, place, airdrops.GetAirDropId(item, bigMap: true));
        }
        else if (name == "TeammateAirdropDestBigmapItem")
        {
            Mark(EMarkPointType.Airdrop, place, mates.GetAirDropMarkId(item, bigMap: true));
        }
        else if (IsFreeRoam && item.SceneObject.GetComponentInParent<OtherPlayerMapItemBase>(includeInactive: true) is { } player)
        {
            maps.MarkPlayerByUid(player.GetUid());
            Kernel.Event.Invoke(new GamingMinimapItemClick(EMarkPointType.None));
        }
        else if (item.GetComponent<PlayPlace>() is { } game)
        {
            // The way ends where it begins, not in the middle of it.
            Mark(EMarkPointType.Custom, game.BeginsAt, -1);
            PlayPlace.Chosen = game;
        }
        else
        {
            Mark(EMarkPointType.Custom, place, -1);
        }
    }

    /// <param name="thing">The server's number of the shop or air drop; -1 for a place.</param>
    private void Mark(EMarkPointType type, Vector3 place, int thing)
    {
        PlayPlace.Chosen = null;
        GameLogicConnection.Inst?.RequestPutCustomFlag((int)type, place, thing, isRemove: false, isClearAll: true, null);
        Maps?.ShowSelfMark(type, place, thing);
    }
}
