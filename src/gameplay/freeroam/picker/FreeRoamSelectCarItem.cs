using cfg;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.TovanUIExtend;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One car in the row below. The list uses its cards again for other cars.</summary>
public sealed class FreeRoamSelectCarItem : Component
{
    private FreeRoamSelectCarItemParts _parts = null!;

    public CarConfig? config { get; private set; }

    [Transient]
    public Action<FreeRoamSelectCarItem>? OnClick { get; set; }

    public void Setup(int carId)
    {
        if (KnownCars.Find(carId) is not { } car)
        {
            return;
        }

        config = car;
        _parts.ImgCar.Sprite = Pictures.GetSprite(car.CarUiGaragePath);
        _parts.Bg.Sprite = Pictures.GetCarCardBgSprite_FreeRoam(car.Rarity);
        _parts.ImgCarType.Sprite = Pictures.GetCarTypeSprite(car.Type);
        _parts.TextCarName.Value = car.CarTitle;
        _parts.ImgCarRarity.SceneObject.SetActive(car.Rarity != 0);
    }

    public void UpdateExInfo(ExCarInfo info, bool isSelected)
    {
        bool isForSale = !info.isUnlock && config?.Get == HowToGet.Coins;
        bool isCheaper = !info.isUnlock && info.isDiscount;
        _parts.OriginPriceText.Value = _parts.OldPriceText.Value = Coins.Of(info.price);
        _parts.Lock.SceneObject.SetActive(!info.isUnlock);
        _parts.Select.SceneObject.SetActive(isSelected);
        _parts.DiscountMark.SceneObject.SetActive(isCheaper);
        _parts.OriginPrice.SceneObject.SetActive(isForSale && !isCheaper);
        _parts.DiscountPrice.SceneObject.SetActive(isCheaper);
        _parts.MoneyIcon.SceneObject.SetActive(isForSale);
        if (isCheaper)
        {
            _parts.DiscountPriceText.Value = Coins.Of(info.discountPrice);
            _parts.DiscountMark.SetDiscount(info.price, info.discountPrice);
        }
    }

    /// <summary>The frame of the chosen car snaps round it.</summary>
    public void ShowAni() => _parts.Select.Play("Anim_SelectCarItem_In");

    protected override void OnCreated()
    {
        _parts = new FreeRoamSelectCarItemParts(Transform);
        SceneObject.GetComponent<Button>()!.Clicked.Add(() => OnClick?.Invoke(this));
    }
}
