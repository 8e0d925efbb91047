using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common.AOI;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>There is gold to spend, and a shop not far away.</summary>
public sealed class WeakGuide09 : ScriptableWeakGuide, IUpdateWeakGuide
{
    private MinimapItem? _item;

    protected override int BeatFrames => 12;

    protected override bool? TimeOutResult => true;

    protected override bool EndsWithRunning => true;

    public override void OnExecute()
    {
        if (FindShop(out _item))
        {
            base.OnExecute();
        }
        else
        {
            EndAction(false);
        }
    }

    public void OnUpdate()
    {
        if (_item is { IsDestroyed: false } shop && Display is { minimapShopHighlight: { } frame } display)
        {
            Show(frame, isOn: true);
            display.KeepOnMap(shop, isKept: true);
            display.SyncMinimapPosition(shop, frame.Rect);
        }

        if (WeakGuideUtil.ShopBtnActive() || WeakGuideUtil.ShopOpen())
        {
            EndAsDone();
        }
    }

    protected override void Listen(ILifetime match) => match.Listen(GameplayEvent.ShowShopInteractUI, OnShowShopInteractUI);

    protected override void Look()
    {
        if (Self is not { } self || self.Gold < Config.CoinCount || !IsIdle || WeakGuideUtil.AnyPkReward() || WeakGuideUtil.ShopBtnActive())
        {
            return;
        }

        if (!FindShop(out _))
        {
            EndIfShown(success: false);
        }
        else if (!Executing)
        {
            Execute();
        }
    }

    protected override void Point(bool isOn)
    {
        if (!isOn)
        {
            if (_item is not null)
            {
                Display?.KeepOnMap(_item, isKept: false);
            }

            _item = null;
            Show(Display?.minimapShopHighlight, isOn: false);
        }
    }

    private bool FindShop(out MinimapItem? icon)
    {
        icon = null;
        if (PlayManager.Ins is not { ShopZone: { } shops } match || match.view.GetSelfPlayerView() is not { } self
            || MinimapItemMgr.Current?.GetMinimapControler<ShopsControler>() is not { } icons)
        {
            return false;
        }

        Vector3 place = self.Pos();
        foreach (int id in shops.EntityIds.OrderDescending())
        {
            Entity shop = shops[id]!;
            if (Vector2.Distance(new Vector2(shop.X.Value, shop.Z), new Vector2(place.X, place.Z)) < Config.DetectRadius && icons.TryGetShopMinimapItem(shop.ID, out icon))
            {
                return true;
            }
        }

        return false;
    }

    private void OnShowShopInteractUI(bool hasEntered, ShopItem shop)
    {
        if (hasEntered)
        {
            EndAsDone();
        }
    }
}
