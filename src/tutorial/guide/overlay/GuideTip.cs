using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Tutorial;

/// <summary>All that points something out to new players goes through here. The screen for it opens when it is first needed.</summary>
public static class GuideTip
{
    // Seconds that a line stays, and that it takes to fade.
    private const float ReadingSeconds = 5;
    private const float FadeSeconds = 3;

    /// <summary>The player is to press one certain thing.</summary>
    public static bool IsMaskShown => Panel is { } panel && panel.GuideMask.SceneObject.ActiveInHierarchy;

    private static GuideTipPanel? Panel => PanelMgr.Inst.GetPanel<GuideTipPanel>();

    /// <summary>Darkens all but the target, and lets presses through only there.</summary>
    public static async GameTask ShowGuideMask(RectTransform target, Edges? padding)
    {
        await TryOpenPanel<GuideTipPanel>();
        if (target)
        {
            Kernel.Event.Invoke(GuideEvent.SHOW_GUIDE_MASK, target, padding);
        }
    }

    /// <summary>Leaves a mask that lies on something else.</summary>
    public static void HideGuideMask(RectTransform? target) => Kernel.Event.Invoke(GuideEvent.HIDE_GUIDE_MASK, target);

    public static void ForceHideGuideMask() => Kernel.Event.Invoke(EventName.FORCE_HIDE_GUIDE_MASK);

    /// <param name="isClick">The hand taps; else it presses and holds.</param>
    public static async GameTask ShowClickTipByGuideMaskCenter(Vector2 offset, bool showCircle, bool isClick)
    {
        if (await TryOpenPanel<GuideTipPanel>() is { } panel && panel.TryGetGuideMaskCenterPos(out Vector2 centre))
        {
            panel.ShowClickTip(centre, offset, showCircle, isClick);
        }
    }

    public static async GameTask ShowClickTip(Vector2 position, Vector2 offset, bool showCircle, bool isClick) =>
        (await TryOpenPanel<GuideTipPanel>())?.ShowClickTip(position, offset, showCircle, isClick);

    public static void HideClickTip() => Panel?.HideClickTip();

    public static async GameTask<QTEIcon?> AddQTEIcon(string iconName) => (await TryOpenPanel<GuideTipPanel>())?.AddQTEIcon(iconName);

    public static void RemoveQteIcon(QTEIcon? icon)
    {
        if (icon is not null)
        {
            Panel?.RemoveQteIcon(icon);
        }
    }

    public static void ShowGameObjTipBox(SceneObject target) => ShowBox(target).Forget();

    public static void HideGameObjTipBox() => Panel?.HideGameObjTipBox();

    public static async GameTask ShowUITipBox(RectTransform target, bool showInAni, Edges? padding) =>
        (await TryOpenPanel<GuideTipPanel>())?.ShowUITipBox(target, showInAni, padding);

    public static void HideUITipBox(RectTransform target) => Panel?.HideUITipBox(target);

    public static async GameTask ShowTipText(string text) => (await TryOpenPanel<GuideTipPanel>())?.ShowTipText(text);

    public static void HideTipText() => Panel?.HideTipText();

    public static void ShowSubtitle(string text) => Kernel.Event.Invoke(UIEventName.UI_SHOW_GUIDE_SUBTITLE, text);

    public static void ShowSubtitleWithOffest(string text, Vector2 offset) =>
        Kernel.Event.Invoke(UIEventName.UI_SHOW_GUIDE_SUBTITLE_PLACED, text, ReadingSeconds, FadeSeconds, offset);

    public static void HideGuideTipPanelAllUI() => Panel?.HideAllUI();

    /// <summary>The panel once it is open; none when it could not be opened.</summary>
    public static async GameTask<T?> TryOpenPanel<T>() where T : BasePanel, new()
    {
        PanelMgr panels = PanelMgr.Inst;
        if (panels.ActiveSelf<T>())
        {
            return panels.GetPanel<T>();
        }

        if (panels.GetPanelName<T>() is { } name && panels.PanelIsOpening(name))
        {
            await GameTask.While(() => panels.PanelIsOpening(name));
            return panels.GetPanel<T>();
        }

        return await panels.OpenPanelAsync<T>();
    }

    private static async GameTask ShowBox(SceneObject target) => (await TryOpenPanel<GuideTipPanel>())?.ShowGameObjTipBox(target);
}
