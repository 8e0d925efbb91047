using cfg;
using Qavi;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using VantorraV2.Http.PeripheralSystem.Global;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The card of a car, in the garage and wherever a car is chosen or bought.</summary>
public sealed class GarageCarItem
{
    private const int Grey = 255;

    private readonly GarageCarItemParts _parts;
    private readonly Action<GarageCarItem>? _onClick;

    /// <param name="onClick">None for a card that is only looked at.</param>
    public GarageCarItem(RectTransform tf, Action<GarageCarItem>? onClick)
    {
        rectTransform = tf;
        _onClick = onClick;
        _parts = new GarageCarItemParts(tf);
        tf.GetComponent<TovanButton>()?.Clicked.Add(OnBtnClick);
    }

    public RectTransform rectTransform { get; }

    /// <summary>A card in a list of cars; none beyond the last car.</summary>
    public static ListRow? MakeRow(RecycledGrid grid, IReadOnlyList<CarGarageCarInfo> cars, int index, Action<GarageCarItem> onClick)
    {
        if (index >= cars.Count)
        {
            return null;
        }

        ListRow row = grid.NewRow(nameof(GarageCarItem));
        ((GarageCarItem)(row.UserObject ??= new GarageCarItem(row.Rect, onClick))).Show(cars[index]);
        return row;
    }

    public CarGarageCarInfo? carGarageCarInfoModelData { get; private set; }

    /// <param name="forceShowUnlock">As if the player owned it already.</param>
    public void Show(CarGarageCarInfo? car, bool forceShowUnlock = false)
    {
        carGarageCarInfoModelData = car;
        _parts.Content.SetActive(car is { CarId: > 0 });
        if (car is not { CarId: > 0 })
        {
            return;
        }

        CarConfig? row = KnownCars.Find(car.CarId);
        if (row is not null)
        {
            bool isUnlocked = car.IsOwned || forceShowUnlock;
            _parts.TextCarName.Value = row.CarName;
            _parts.TextCarLevel.Value = GarageUtils.LevelOf(row);
            _parts.ImgCar.Sprite = Pictures.GetCarCommonImage(row.CarUiGaragePath);
            _parts.ImgCar.SceneObject.GetOrAddComponent<UIGrayscale>().GrayScale = isUnlocked ? 0 : Grey;
            _parts.ImgCarRarity.SetActive(row.Rarity != 0);
            _parts.Bg.Sprite = Pictures.GetCarCardBgSprite(row.Rarity);
            _parts.ImgCarType.Sprite = GarageUtils.GetCarTypeSprite(row.Type);
            _parts.Lock.SetActive(!isUnlocked);
            _parts.ImgCollect.SetActive(isUnlocked && car.IsFavorite);
        }

        bool isDiscounted = GamingPeripheralSystem.Instance.IsDiscountCar(car.CarId, out int discountPrice);
        _parts.DiscountMark.SetActive(isDiscounted && !car.IsOwned);
        if (isDiscounted && row is not null)
        {
            _parts.DiscountMark.SetDiscount((int)car.CoinCost, discountPrice);
        }
    }

    public void ShowSelect(bool isselect) => _parts.Select.SetActive(isselect);

    public void OnBtnClick()
    {
        if (carGarageCarInfoModelData is not null)
        {
            _onClick?.Invoke(this);
        }
    }
}
