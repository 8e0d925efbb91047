using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A shop at its place.</summary>
public class ShopView : BaseView<ShopInfoModelData, ShopInfo>
{
    internal const string Root = "View_Shop";

    internal const string Template = "Assets/Vantorra/BundleResources/Waypoint/ShopItem.prefab";

    private ShopItem? shopItem;

    public override void OnInit(ShopInfoModelData? data)
    {
        base.OnInit(data);
        if (data is not null && PlayManager.Ins?.Roots is { } roots)
        {
            CreateShop(data, roots);
        }
    }

    public override void OnRemove()
    {
        TakeOffMaps();
        base.OnRemove();
        if (shopItem)
        {
            shopItem.HideInteraction(PlayManager.OwnCar);
            EngineObject.Destroy(shopItem.SceneObject);
        }
    }

    /// <summary>From the last race on the server sells nothing, also while it has yet to start.</summary>
    protected override void OnFinal()
    {
        TakeOffMaps();
        if (shopItem)
        {
            shopItem.Close();
        }
    }

    protected override void OnReconnectFinal() => OnFinal();

    private void TakeOffMaps()
    {
        if (bindDataObject is { } data)
        {
            PlayManager.Ins?.ShopZone?.Exit(data.Index);
            Kernel.Event.Invoke(EventName.UI_RemoveShopMinimapItem, data.Index.Value);
        }
    }

    private void CreateShop(ShopInfoModelData data, MatchRoots roots)
    {
        int index = data.Index;
        IGameplayConfig? config = Kernel.Inst.GetModule<IGameplayConfig>();
        MapPoint[] points = config?.ShopPositions((GameMode)curGameMode)?.points ?? [];
        if (index < 0 || index >= points.Length)
        {
            Log.Error($"创建商店 错误的Index = {index} gameplayConfig.ShopPositions.points.Length={points.Length}");
            return;
        }

        if (Kernel.Inst.Assets?.InstantiateSync(Template, roots[Root])?.GetComponent<ShopItem>() is not { } item)
        {
            return;
        }

        shopItem = item;
        item.Id = index;
        item.ShoppingHistory = data.ShoppingHistory;
        Vector3 position = points[index].position!.ToVector3();
        item.SetPosition(position);
        PlayManager.Ins!.ShopZone?.Enter(index, position.X, position.Z);
        Kernel.Event.Invoke(EventName.UI_AddShopMinimapItem, index, position);
        item.SceneObject.SetActive(true);
        MapPoint[] exits = config!.ShopBornPositions((GameMode)curGameMode)?.points is { } all && index < all.Length ? all[index] : [];
        item.BornPoints = [.. exits.Select((exit, i) => MakeExit(item, exit.position!.ToVector3(), i))];
    }

    private static ShopBornPoint MakeExit(ShopItem shop, Vector3 position, int index)
    {
        ShopBornPoint exit = shop.SceneObject.AddChild("BornPoint").AddComponent<ShopBornPoint>();
        exit.ShopItem = shop;
        exit.ShopIndex = shop.Id;
        exit.ShopBornIndex = index;
        exit.Transform.Position = position;
        return exit;
    }
}
