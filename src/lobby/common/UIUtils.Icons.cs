using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Buttons, chat, network, battery and the garage.
public static partial class UIUtils
{
    public static string GetSelectModeItemTitle(ModeSelectType type) => Texts.Of(type == ModeSelectType.Hajwala ? "UIUtils.cs_20" : "UIUtils.cs_19");

    /// <param name="status">0 takes "ready" back, 1 says it, 2 starts.</param>
    public static Sprite? GetReadyStartTxtImg(int status) => Localised(status switch { 0 => "UIUtils.cs_10", 1 => "UIUtils.cs_11", _ => "UIUtils.cs_12" });

    public static Sprite? GetStartCancelBgImg(bool start) => Picture(start ? "Hall/Atlas/ButtonYL_Home_LB@2x.png" : "Hall/Atlas/ButtonCancel_Home_LB@2x.png");

    public static Sprite? GetTeammateDropdownSprite(bool self = false, bool close = false) =>
        Picture(self ? "Hall/Atlas/Quit_Home_M@2x.png" : close ? "Hall/Atlas/Close_Home_M@2x.png" : "Hall/Atlas/Expand_Home_M@2x.png");

    public static Sprite? GetInviteForGameBtnImg(bool enable) => Picture(enable ? "Hall/Atlas/Invite_Home_R@2x.png" : "Hall/Atlas/InviteSG_Home_R@2x.png");

    public static Sprite? GetChatInviteFriendEnlistBtnBg(bool clickable) => Picture(clickable ? "Common/Atlas/ButtonYM_Common_M.png" : "Chat/Texture/HuiAnniu.png");

    public static Sprite? GetChatMsgBtnBgImg(bool clickable) => Picture(clickable ? "Chat/Texture/Kedianji.png" : "Chat/Texture/BukedianDi.png");

    public static Sprite? GetChatMsgBtnAddImg(bool clickable) => Picture(clickable ? "Chat/Texture/JiaruOn.png" : "Chat/Texture/JiaruOff.png");

    public static Sprite? GetChatSendBtnImg(bool clickable) => Picture(clickable ? "Chat/Texture/FasongDi.png" : "Chat/Texture/FasongDiOff.png");

    public static Sprite? GetChatFriendItemBg(bool selected) => Picture(selected ? "Chat/Texture/HaoyouDiOn.png" : "Chat/Texture/HaoyouDiOff.png");

    public static Sprite? GetNetWorkState(long responseMs) => Picture($"Common/Atlas/Wifi{responseMs switch { < 100 => 3, < 200 => 2, _ => 1 }}_Common_RT@2x.png");

    /// <param name="powerLevel">Per cent.</param>
    public static Sprite? GetBatteryPower(float powerLevel) => Picture($"Common/Atlas/Power{powerLevel switch { <= 20 => 1, <= 40 => 2, <= 100 => 3, _ => 1 }}_Common_RT@2x.png");

    public static Sprite? GetWheelConfigTabSprite(int index, bool isSelect) =>
        Picture($"Garage/Atlas/{index switch { 0 => "Houlun", 1 => "Qianlun", _ => "Quanlun" }}{(isSelect ? "On" : "Off")}.png");

    public static Sprite? GetWheelConfigOptionSprite(string nameOption) => Picture("Garage/Atlas/" + nameOption switch
    {
        "WheelWidth" => "Kuandu.png",
        "TrackWidth" => "Jianju.png",
        "Suspension" => "Xingcheng.png",
        "WheelCamber" => "Zhuanjiao.png",
        _ => "zhijing.png",
    });

    /// <summary>An element of any open screen, by names with ":" between them. Null when one of them is missing.</summary>
    public static Transform? FindUIBySpecialPath(string path)
    {
        Transform? found = null;
        foreach (string name in path.Split(':'))
        {
            found = FindUI(name, found, includeSelf: false);
            if (found is null)
            {
                return null;
            }
        }

        return found;
    }

    public static Transform? FindUI(string name, Transform? parent = null, bool includeSelf = true)
    {
        if (parent is not null)
        {
            return Find(parent);
        }

        return Find(PanelMgr.Inst.UILayerRoot) ?? (PanelMgr.Inst.FullScreenCanvas is { } screen && screen ? Find(screen.Transform) : null);

        Transform? Find(Transform root) =>
            includeSelf && root.Name == name ? root : root.FindDeep(name) ?? root.FindDeep(name + "(Clone)");
    }

    /// <summary>Whether a press here would reach a screen rather than the world.</summary>
    public static bool IsPointerOverUIObject() => PointerRoad.IsOverInterface(Input.PointerPosition);
}
