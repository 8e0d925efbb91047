using System.Globalization;
using System.Numerics;
using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Config;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A car as a prize.</summary>
public sealed class CommonCar : BaseCommonItem
{
    private const string Template = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Prefabs/CommonCar.prefab";
    private const string GarageAtlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Garage/Atlas/";

    private Image carIconImg = null!;
    private Image carRarityImg = null!;
    private Image carBGNormal = null!;
    private Image carBGRarity = null!;
    private Image carLevelImg = null!;
    private TovanText carLevelText = null!;
    private TovanText carNameText = null!;
    private Transform Quad_GlowLine_01 = null!;

    public override void Setup(RectTransform parent, float scale)
    {
        RectTransform card = (RectTransform)Kernel.Inst.Assets!.InstantiateSync(Template, parent)!.Transform;
        card.AnchoredPosition3D = Vector3.Zero;
        card.LocalScale = new Vector3(scale);
        card.LocalEulerAngles = Vector3.Zero;
        Bind(card);
    }

    public override void Bind(RectTransform rtf)
    {
        rectTransform = rtf;
        Transform view = rtf.Find("Content/ItemView")!;
        carIconImg = view.GetComponentFromChild<Image>("Mask/Icon")!;
        carRarityImg = view.GetComponentFromChild<Image>("ImgCarRarity")!;
        carBGNormal = view.GetComponentFromChild<Image>("ItemBGNormal")!;
        carBGRarity = view.GetComponentFromChild<Image>("ItemBGRarity")!;
        carLevelImg = view.GetComponentFromChild<Image>("Level/LevelBg")!;
        carLevelText = view.GetComponentFromChild<TovanText>("Level/TextCarLevel")!;
        Quad_GlowLine_01 = view.Find("Quad_GlowLine_01")!;
        carNameText = rtf.GetComponentFromChild<TovanText>("Content/Name")!;
    }

    public void Show(CarConfig carInfo) => RefreshCarInfo(carInfo);

    public override void RefreshUI()
    {
        if (itemData is null)
        {
            Kernel.Log.Error("itemData is null");
            return;
        }

        Tables tables = Kernel.Inst.GetModule<IGameplayConfig>()!.Tables;
        RefreshCarInfo(tables.ItemConfigs.GetOrDefault(itemData.ID) is { } item ? tables.CarConfigs.GetOrDefault(item.Param) : null);
    }

    public void RefreshCarInfo(CarConfig? carInfo)
    {
        if (carInfo is null)
        {
            return;
        }

        carIconImg.Sprite = Pictures.GetCarCommonImage(carInfo.CarUiGaragePath);
        carRarityImg.SetActive(carInfo.Rarity != 0);
        carBGRarity.SetActive(carInfo.Rarity != 0);
        carBGNormal.SetActive(carInfo.Rarity == 0);
        carLevelImg.Sprite = Pictures.GetSprite($"{GarageAtlas}Grade{GarageUtils.BandOf(carInfo.CarLevel)}_Things_LT.png");
        carNameText.Value = carInfo.CarName;
        carLevelText.Value = Texts.Of("GarageCarDetailPanel.cs_1", carInfo.CarLevel.ToString(CultureInfo.InvariantCulture));
    }

    public override void ActiveChildren(bool active)
    {
        rectTransform.Find("Content").SetActive(active);
        Quad_GlowLine_01.SetActive(active);
        if (rectTransform.GetComponent<Animator>() is { } motion)
        {
            motion.Enabled = active;
        }
    }
}
