using cfg;
using Qavi;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2.Http.PeripheralSystem.Global;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The card of a car, in the garage and wherever a car is chosen or bought.</summary>
public sealed class GarageCarItem
{
    private const int Grey = 255;

    private readonly Transform content;
    private readonly TovanText carNameText;
    private readonly Image bgImage;
    private readonly Image carTypeImg;
    private readonly Image carImage;
    private readonly Transform carRarityImg;
    private readonly Transform carLockgo;
    private readonly Transform collectGo;
    private readonly Transform? selectGo;
    private readonly DiscountMarkMono DiscountMark;
    private readonly Action<GarageCarItem>? _onClick;

    /// <param name="onClick">None for a card that is only looked at.</param>
    public GarageCarItem(RectTransform tf, Action<GarageCarItem>? onClick)
    {
        rectTransform = tf;
        _onClick = onClick;
        content = tf.Find("Content")!;
        carNameText = content.GetComponentFromChild<TovanText>("TextCarName")!;
        bgImage = content.GetComponentFromChild<Image>("Bg")!;
        carTypeImg = content.GetComponentFromChild<Image>("ImgCarType")!;
        carImage = content.GetComponentFromChild<Image>("ImgCar")!;
        carRarityImg = content.Find("ImgCarRarity")!;
        carLockgo = content.Find("Lock")!;
        collectGo = content.Find("ImgCollect")!;
        selectGo = content.Find("Select");
        DiscountMark = content.GetComponentFromChild<DiscountMarkMono>("DiscountMark")!;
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
        content.SetActive(car is { CarId: > 0 });
        if (car is not { CarId: > 0 })
        {
            return;
        }

        CarConfig? row = Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(car.CarId);
        if (row is not null)
        {
            bool isUnlocked = car.IsOwned || forceShowUnlock;
            carNameText.Value = row.CarName;
            carImage.Sprite = Pictures.GetCarCommonImage(row.CarUiGaragePath);
            carImage.SceneObject.GetOrAddComponent<UIGrayscale>().GrayScale = isUnlocked ? 0 : Grey;
            carRarityImg.SetActive(row.Rarity != 0);
            bgImage.Sprite = Pictures.GetCarCardBgSprite(row.Rarity);
            carTypeImg.Sprite = GarageUtils.GetCarTypeSprite(row.Type);
            carLockgo.SetActive(!isUnlocked);
            collectGo.SetActive(isUnlocked && car.IsFavorite);
        }

        bool isDiscounted = GamingPeripheralSystem.Instance.IsDiscountCar(car.CarId, out int discountPrice);
        DiscountMark.SetActive(isDiscounted && !car.IsOwned);
        if (isDiscounted && row is not null)
        {
            DiscountMark.SetDiscount(row.Price, discountPrice);
        }
    }

    public void ShowSelect(bool isselect) => selectGo.SetActive(isselect);

    public void OnBtnClick()
    {
        if (carGarageCarInfoModelData is not null)
        {
            _onClick?.Invoke(this);
        }
    }
}
