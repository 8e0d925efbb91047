using cfg;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A place in the shop: a car to take, or nothing yet.</summary>
public sealed class GameShopItem
{
    private const string Plates = "Assets/Vantorra/Qavi/GamePlay/GameShop/Atlas/ui_shop_item_bg_";

    private readonly ShopCarParts _parts;

    public GameShopItem(Transform cell, GameShopPanel shop)
    {
        _parts = new ShopCarParts(cell);
        _parts.Btn.Clicked.Add(() =>
        {
            if (CarID > 0)
            {
                shop.OnClickItem(this);
            }
        });
    }

    /// <summary>0 for an empty place.</summary>
    public int CarID { get; private set; }

    public void Show(CarConfig? car)
    {
        CarID = car?.Id ?? 0;
        _parts.Content.SceneObject.SetActive(car is not null);
        _parts.Btn.SceneObject.SetActive(car is not null);
        _parts.Driven.SceneObject.SetActive(car is not null && car.Id == DataUtils.MyData?.CarId);
        if (car is not null)
        {
            _parts.TextCarName.Value = car.CarName;
            _parts.TextCarLevel.Value = car.CarLevel.ToString();
            _parts.ImgCar.Sprite = TovanUIExtend.Common.UIUtils.GetCarCommonImage(car.CarUiGaragePath);
            _parts.LevelBg.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{Plates}{((CarLevel)car.CarLevel).Quality}.png");
        }
    }

    /// <param name="index">Its place in the shop; below 0 for no key.</param>
    public void SetKey(int index) => HudKeys.GiveNumber(_parts.Btn, index, _parts.Cap);

    public void ShowEffect(bool isShow) => _parts.Effect.SceneObject.SetActive(isShow);
}
