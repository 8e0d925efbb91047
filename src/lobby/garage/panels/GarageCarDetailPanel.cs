using cfg;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The sheet of one car: its figures, and what makes it special.</summary>
public partial class GarageCarDetailPanel
{
    private int CarID;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        CarID = param.Get<int>();
        return base.OnOpen(param);
    }

    protected override void Start() => ShowCarInfo();

    protected override void OnEventOnBtnBackClickAction() => Close();

    private void ShowCarInfo()
    {
        Tables tables = Kernel.Inst.GetModule<IGameplayConfig>()!.Tables;
        if (tables.CarConfigs.GetOrDefault(CarID) is not { } car)
        {
            return;
        }

        CarTypeName.Value = GarageUtils.GetCarTypeName(car.Type);
        CarType.Sprite = GarageUtils.GetCarTypeSprite(car.Type);
        CarLevelBg.Sprite = GarageUtils.GetCarLevelSprite(car.CarLevel);
        CarLevel.Value = GarageUtils.LevelOf(car);
        new CarPlate(CarBrand, CarBrandName, CarName, CarLeftBg, CarLeftBgSpeical, ImgCarRarity).Show(car);

        string[] figures = [$"{car.Hoursepower}ps", $"{car.Weight}kg", car.Grip, $"{car.Acceleration}s", $"{car.BrakingDistance}m"];
        for (int i = 0; i < Math.Min(figures.Length, CarAttributes.Transform.ChildCount); i++)
        {
            new FigureParts(CarAttributes.Transform.GetChild(i)).Value.Value = figures[i];
        }

        foreach (CarCardDetailConfig trait in ((int[])[car.Detail1, car.Detail2, car.Detail3, car.Detail4, car.Detail5]).Select(tables.CarCardDetailsConfigs.GetOrDefault).OfType<CarCardDetailConfig>())
        {
            AddTrait(trait);
        }
    }

    private void AddTrait(CarCardDetailConfig trait)
    {
        RectTransform list = DetailsScrollView.Content!;
        ItemTitleParts title = new(SceneObject.Instantiate(ItemTitle.SceneObject, list).Transform);
        title.Icon.Sprite = Pictures.GetSprite(trait.Icon);
        title.Title.Value = Texts.Of(trait.Name);
        title.Root.SetActive(true);
        Transform description = SceneObject.Instantiate(ItemContent.SceneObject, list).Transform;
        description.GetComponent<Text>()!.Value = Texts.Of(trait.Desc);
        description.SetActive(true);
    }
}
