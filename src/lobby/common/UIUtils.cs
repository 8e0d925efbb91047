using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Which text, picture or colour belongs to a value, for all screens of the lobby.</summary>
public static partial class UIUtils
{
    public const string Arbic = "ar";

    private const string PictureRoot = "Assets/Vantorra/Qavi/GamingPeripheralSystem/";

    public static string GetModeName(int gameMode) => Texts.Of(ModeTexts.Of(gameMode).Name);

    public static string GetModeNameWithoutSize(int gameMode) => Texts.Of(ModeTexts.Of(gameMode).NameWithoutSize);

    public static string GetModeNumName(int gameMode) => ModeTexts.Of(gameMode).NumName is { Length: > 0 } key ? Texts.Of(key) : "";

    public static int GetGameModeTeamSize(int gameMode) => ModeTexts.Of(gameMode).TeamSize;

    /// <summary>Whether a waiting room in the hall can have this mode.</summary>
    public static bool IsHallGameModeLegal(int gameMode) => ((GameMode)gameMode).IsValidInHall();

    public static Sprite? GetSelectModeItemIcon(int gameMode) => Localised(ModeTexts.Of(gameMode).ItemIcon);

    public static Sprite? GetHallModeSwitchBg(int gameMode) => Picture(ModeTexts.Of(gameMode).SwitchPicture);

    public static Sprite? GetSelectModeItemBg(int gameMode) => Picture(ModeTexts.Of(gameMode).ItemPicture);

    public static Sprite? GetBattleDetailPanelBg(int gameMode) => Picture(ModeTexts.Of(gameMode).RecordPicture);

    public static Colour GetHallModeNameColor(int gameMode) => GetColor(gameMode == PeripheralSystemConfig.DefaultGameMode ? "#ffffff" : "#FFE8D3");

    public static Colour GetColor(string HtmlString) => Colour.Parse(HtmlString);

    public static bool IsCurLangArbic() => Kernel.Inst.GetModule<ITranslateManager>()?.CurrentLanguage == Arbic;

    public static void ShowNetError(int code, string msg)
    {
        if (code != 200)
        {
            Qavi.Tip.Show(msg);
        }
    }

    public static void RegisterRedPointGameObject(string Key, SceneObject? go) => RedPoints?.RegisterRedPointGameObject(Key, go);

    public static void RegisterRedPointGameObject(string Key, Transform? go) => RedPoints?.RegisterRedPointGameObject(Key, go);

    public static void UnRegisterRedPointGameObject(string Key, SceneObject? go) => RedPoints?.UnRegisterRedPointGameObject(Key, go);

    public static void UnRegisterRedPointGameObject(string Key, Transform? go) => RedPoints?.UnRegisterRedPointGameObject(Key, go);

    private static RedPointModule? RedPoints => GamingPeripheralSystem.Instance?.GetModule<RedPointModule>();

    /// <summary>A picture of the lobby's screens, by its place below their root.</summary>
    internal static Sprite? Picture(string path) => Kernel.Inst.Assets!.Load<Sprite>(PictureRoot + path);

    private static Sprite? Localised(string term) => Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslatedObjectByTermName<Sprite>(term);
}
