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

    // The close is asked for first: an answer may open this very dialogue again.
    protected override void OnEventOnConfirmAction()
    {
        Close();
        _callback?.Invoke();
    }

    protected override void OnEventOnCloseAction()
    {
        Close();
        _cancelAction?.Invoke();
    }
}
