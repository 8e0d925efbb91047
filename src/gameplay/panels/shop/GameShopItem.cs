using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config.Extends;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A place in the shop: a car to take, or nothing yet.</summary>
public sealed class GameShopItem
{
    private const string Plates = "Assets/Vantorra/Qavi/GamePlay/GameShop/Atlas/ui_shop_item_bg_";

    private readonly Button _button;
    private readonly Transform content;
    private readonly SceneObject effectObject;
    private readonly Image shopLevelBgImage;
    private readonly Image carImage;
    private readonly TovanText carLevelText;
    private readonly TovanText carNameText;

    public GameShopItem(Transform cell, GameShopPanel shop)
    {
        effectObject = cell.Find("Pivot/Effect")!.SceneObject;
        content = cell.Find("Pivot/ShopItem/Content")!;
        shopLevelBgImage = content.Find("Level/Bg")!.GetComponent<Image>()!;
        carImage = content.Find("ImgCar")!.GetComponent<Image>()!;
        carLevelText = content.GetComponentFromChild<TovanText>("TextCarLevel")!;
        carNameText = content.GetComponentFromChild<TovanText>("TextCarName")!;
        _button = cell.Find("Pivot/Btn")!.GetComponent<Button>()!;
        _button.Clicked.Add(() =>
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
        content.SceneObject.SetActive(car is not null);
        if (car is not null)
        {
            carNameText.Value = car.CarName;
            carLevelText.Value = car.CarLevel.ToString();
            carImage.Sprite = TovanUIExtend.Common.UIUtils.GetCarCommonImage(car.CarUiGaragePath);
            shopLevelBgImage.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{Plates}{((CarLevel)car.CarLevel).Quality}.png");
        }
    }

    /// <param name="index">Its place in the shop; below 0 for no key.</param>
    public void SetKey(int index) => HudKeys.GiveNumber(_button, index, _button.Transform.Find("Cap")!);

    public void ShowEffect(bool isShow) => effectObject.SetActive(isShow);
}
