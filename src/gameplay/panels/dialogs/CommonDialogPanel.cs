/*
 * Shows a question and runs its callback at most once, on yes. OnOpen takes over the callback and
 * an optional test of whether the question still matters. OnUpdate repeats that test and withdraws
 * the question once it fails.
 */
using QaviFramework;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Asks before something that cannot be taken back.</summary>
public partial class CommonDialogPanel
{
    private const string Buttons = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Atlas/";
    private const string Calm = Buttons + "ButtonNo_Common_R@2x.png";
    private const string Bright = Buttons + "ButtonYM_Common_M.png";

    private Action? _action;
    private Func<bool>? _isWanted;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        // With data of another type, the texts, pictures and callbacks stay as they were.
        if (param.Data is CommonDialogPanelData question)
        {
            (_action, _isWanted) = (question.ConfirmCallback, question.IsWanted);
            TxtTitle.Value = question.Title;
            TxtQuestion.Value = question.Content;
            if (Kernel.Inst.GetModule<ITranslateManager>() is { } translation && translation.IsArabicString(question.Content))
            {
                TxtQuestion.FixMultiLine(translation.ArabicCode);
            }

            // For Quit the two pictures change places, so that the bright button is the one that
            // cancels.
            bool isQuit = question.ConfirmType == ConfirmType.Quit;
            ImgCancel.Sprite = Kernel.Inst.Assets!.Load<Sprite>(isQuit ? Bright : Calm);
            ImgConfirm.Sprite = Kernel.Inst.Assets.Load<Sprite>(isQuit ? Calm : Bright);
        }

        return base.OnOpen(param);
    }

    protected override void OnUpdate(float seconds)
    {
        // Without a test the result is null, not false, and the window stays. Dropping both
        // delegates ends the testing and leaves a late yes with nothing to run.
        if (_isWanted?.Invoke() == false)
        {
            (_action, _isWanted) = (null, null);
            Close();
        }
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction()
    {
        // The window closes a little later, and a second tap must not say yes again.
        Action? confirmed = _action;
        _action = null;
        // Asked for before the action runs, so the window still closes if the action throws.
        Close();
        confirmed?.Invoke();
    }
}
