using System.Numerics;
using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Config;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A car as a prize.</summary>
public sealed class CommonCar : BaseCommonItem
{
    private const string Template = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Prefabs/CommonCar.prefab";
    private const string GarageAtlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Garage/Atlas/";

    private CommonCarParts _parts = null!;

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
        _parts = new CommonCarParts(rtf);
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

        _parts.Icon.Sprite = Pictures.GetCarCommonImage(carInfo.CarUiGaragePath);
        _parts.ImgCarRarity.SetActive(carInfo.Rarity != 0);
        _parts.ItemBGRarity.SetActive(carInfo.Rarity != 0);
        _parts.ItemBGNormal.SetActive(carInfo.Rarity == 0);
        _parts.LevelBg.Sprite = Pictures.GetSprite($"{GarageAtlas}Grade{GarageUtils.BandOf(carInfo.CarLevel)}_Things_LT.png");
        _parts.Name.Value = carInfo.CarName;
        _parts.TextCarLevel.Value = GarageUtils.LevelOf(carInfo);
    }

    public override void ActiveChildren(bool active)
    {
        _parts.Content.SetActive(active);
        _parts.Quad_GlowLine_01.SetActive(active);
        if (rectTransform.GetComponent<Animator>() is { } motion)
        {
            motion.Enabled = active;
        }
    }
}
