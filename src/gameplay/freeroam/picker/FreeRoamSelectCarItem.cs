using cfg;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.TovanUIExtend;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One car in the row below. The list uses its cards again for other cars.</summary>
public sealed class FreeRoamSelectCarItem : Component
{
    private const int ForCoins = 1;

    public CarConfig? config { get; private set; }

    [Transient]
    public Action<FreeRoamSelectCarItem>? OnClick { get; set; }

    public void Setup(int carId)
    {
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(carId) is not { } car)
        {
            return;
        }

        config = car;
        Part("ImgCar").GetComponent<Image>()!.Sprite = Pictures.GetSprite(car.CarUiGaragePath);
        Part("Bg").GetComponent<Image>()!.Sprite = Pictures.GetCarCardBgSprite_FreeRoam(car.Rarity);
        Part("ImgCarType").GetComponent<Image>()!.Sprite = Pictures.GetCarTypeSprite(car.Type);
        Write("TextCarName", car.CarTitle);
        string price = Coins.Of(car.Price);
        Write("OriginPrice/OriginPriceText", price);
        Write("DiscountPrice/OriginPriceBox/OriginPriceText", price);
        Part("ImgCarRarity").SetActive(car.Rarity != 0);
    }

    public void UpdateExInfo(ExCarInfo info, bool isSelected)
    {
        bool isForSale = !info.isUnlock && config?.Get == ForCoins;
        bool isCheaper = !info.isUnlock && info.isDiscount;
        Part("Lock").SetActive(!info.isUnlock);
        Part("Select").SetActive(isSelected);
        Part("DiscountMark").SetActive(isCheaper);
        Part("OriginPrice").SetActive(isForSale && !isCheaper);
        Part("DiscountPrice").SetActive(isCheaper);
        Part("MoneyIcon").SetActive(isForSale);
        if (isCheaper)
        {
            Write("DiscountPrice/DiscountPriceText", Coins.Of(info.discountPrice));
            Part("DiscountMark").GetComponent<DiscountMarkMono>()!.SetDiscount(config!.Price, info.discountPrice);
        }
    }

    /// <summary>The frame of the chosen car snaps round it.</summary>
    public void ShowAni() => Part("Select").GetComponent<Animator>()?.Play("Anim_SelectCarItem_In");

    protected override void OnCreated() => SceneObject.GetComponent<Button>()!.Clicked.Add(() => OnClick?.Invoke(this));

    private SceneObject Part(string path) => Transform.Find("Content/" + path)!.SceneObject;

    private void Write(string path, string text) => Part(path).GetComponent<Text>()!.Value = text;
}
