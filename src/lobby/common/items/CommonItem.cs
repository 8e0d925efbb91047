using System.Globalization;
using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A card with one thing on it, in the colours of how rare that is.</summary>
public class CommonItem : BaseCommonItem
{
    private const string Template = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Prefabs/CommonItem.prefab";
    private const string Frames = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Atlas/{0}_Common_M.png";
    internal const int CarType = 4;

    /// <summary>From the plainest to the rarest.</summary>
    private static readonly (string Frame, string Glow)[] s_qualities = [("C", "#545454"), ("B", "#62FF00"), ("A", "#00C9FF"), ("S", "#CE32E9"), ("SS", "#FFC028")];

    private Image itemQualityImg = null!;
    private Image itemIconImg = null!;
    private Image carIconImg = null!;
    private Text itemNameText = null!;
    private SceneObject Quad_GlowLine_01 = null!;
    private bool IsShowGuang;

    protected Text itemNumText { get; private set; } = null!;

    public override void Setup(RectTransform parent, float scale = 1)
    {
        SceneObject made = Kernel.Inst.Assets!.InstantiateSync(Template, parent)!;
        made.Transform.LocalScale = new System.Numerics.Vector3(scale);
        Bind((RectTransform)made.Transform);
    }

    public override void Bind(RectTransform rtf)
    {
        rectTransform = rtf;
        (itemQualityImg, itemIconImg, carIconImg) = (Part<Image>("Content"), Part<Image>("Content/ItemView/Icon"), Part<Image>("Content/ItemView/CarIcon"));
        (itemNumText, itemNameText) = (Part<Text>("Content/Num"), Part<Text>("Content/Name"));
        Quad_GlowLine_01 = Part<Transform>("Content/ItemView/Quad_GlowLine_01").SceneObject;

        T Part<T>(string path) where T : Component => rtf.GetComponentFromChild<T>(path) ?? throw new InvalidOperationException($"The card has no '{path}'.");
    }

    public override void RefreshUI()
    {
        if (itemData is not { } data)
        {
            return;
        }

        itemNumText.Value = Coins.Of(data.Num);
        if (Find(data.ID) is not { } item)
        {
            return;
        }

        int quality = (int)item.Quality is >= 1 and <= 5 ? (int)item.Quality : 5;
        (string frame, string glow) = s_qualities[quality - 1];
        IsShowGuang = quality == 5;
        itemQualityImg.Sprite = Kernel.Inst.Assets!.Load<Sprite>(string.Format(CultureInfo.InvariantCulture, Frames, frame));
        rectTransform.GetComponentFromChild<Image>("Content/ItemView/FX_Glow")?.Colour = Engine.Maths.Colour.Parse(glow);
        Quad_GlowLine_01.SetActive(IsShowGuang);
        itemNameText.Value = Texts.Of(item.Name);
        itemIconImg.Sprite = carIconImg.Sprite = Kernel.Inst.Assets.Load<Sprite>(item.Icon);
        itemIconImg.SceneObject.SetActive(item.Type != CarType);
        carIconImg.SceneObject.SetActive(item.Type == CarType);
    }

    /// <summary>Hidden, it keeps its place; shown, it makes its entrance.</summary>
    public override void ActiveChildren(bool active)
    {
        itemQualityImg.SceneObject.SetActive(active);
        rectTransform.GetComponent<Animator>()?.Enabled = active;
        Quad_GlowLine_01.SetActive(active && IsShowGuang);
    }

    /// <summary>Light around what the player can still get.</summary>
    public void SetEffectActive(bool active)
    {
        rectTransform.Find("Content/ItemView/FX_Glow").SetActive(active);
        Quad_GlowLine_01.SetActive(active && IsShowGuang);
    }

    public void SetPicked(bool pick) => rectTransform.Find("Picked")?.SceneObject.SetActive(pick);

    internal static ItemConfig? Find(int id) => Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.ItemConfigs.GetOrDefault(id);
}
