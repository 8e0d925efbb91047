using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A short question without a title.</summary>
public partial class CommonConfirmSmallPanel
{
    private Action? _callback;
    private Action? _cancelAction;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is CommonConfirmSmallPanelParam question)
        {
            TxtQuestion.Value = question.Content;
            TxtQuestion.FixMultiLine();
            (_callback, _cancelAction) = (question.ConfirmCallback, question.CancelCallback);
        }

        return base.OnOpen(param);
    }

    protected override void OnEventOnConfirmAction() => Answer(_callback);

    protected override void OnEventOnCloseAction() => Answer(_cancelAction);

    /// <summary>Once: the window closes a little later, and a second tap must not answer again.</summary>
    private void Answer(Action? answer)
    {
        (_callback, _cancelAction) = (null, null);

        // The close is asked for first: an answer may open this very dialogue again.
        Close();
        answer?.Invoke();
    }
}
