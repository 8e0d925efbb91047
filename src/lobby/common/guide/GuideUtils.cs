using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem.Utils;

/// <summary>Leads the player to one button, wherever it is.</summary>
public static class GuideUtils
{
    /// <summary>Who does not press it by then wants something else.</summary>
    private const double LongestWaitSeconds = 30;

    private static INewbieGuideManager Guide => Kernel.Inst.GetModule<INewbieGuideManager>()!;

    /// <summary>Covers everything but the button. False when it is not there in time, or is not pressed.</summary>
    /// <param name="limitTime">Real seconds for the button to show up.</param>
    public static async GameTask<bool> EnforceClickBtn(EnforceClickBtnParam data, float limitTime, CancellationToken cancellationToken = default, string? tipText = null)
    {
        Transform? found = null;
        double end = Clock.RealTime + limitTime;
        await GameTask.Until(() => cancellationToken.IsCancellationRequested || Clock.RealTime > end || (found = UIUtils.FindUIBySpecialPath(data.btnSpecialPath)) is not null);
        if (found?.GetComponent<Button>() is not { } button || cancellationToken.IsCancellationRequested)
        {
            return false;
        }

        bool isPressed = false;
        button.Clicked.Add(OnClicked);
        try
        {
            await Guide.ShowEnforceClick(button.Rect, default, default, showCircle: false);
            if (tipText is not null)
            {
                await Guide.ShowTipText(tipText);
            }

            end = Clock.RealTime + LongestWaitSeconds;
            await GameTask.Until(() => isPressed || button.IsDestroyed || cancellationToken.IsCancellationRequested || Clock.RealTime > end);
        }
        finally
        {
            Guide.HideEnforceClick();
            if (tipText is not null)
            {
                Guide.HideTipText();
            }

            button.Clicked.Remove(OnClicked);
        }

        return isPressed;

        void OnClicked() => isPressed = true;
    }

    public static void ShowClickBtnTip(RectTransform gojTf) => Guide.ShowEnforceClick(gojTf, default, default, showCircle: false).Forget();

    public static void HideClickBtnTip() => Guide.HideEnforceClick();

    public static async GameTask<bool> WaitPanelOpen(string panelName, float limitTime, CancellationToken cancellationToken = default)
    {
        double end = Clock.RealTime + limitTime;
        bool isOpen = false;
        await GameTask.Until(() => Clock.RealTime >= end || cancellationToken.IsCancellationRequested || (isOpen = Kernel.Inst.UI!.ActiveSelf(panelName)));
        return isOpen;
    }

    public static string GetLocalizationString(string key) => Texts.Of(key);
}
