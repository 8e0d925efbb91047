using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A question with "yes" and "no".</summary>
public partial class CommonConfirmPanel
{
    private Action? _action;
    private Action? _refusal;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is CommonConfirmParam question)
        {
            OnOpen(question.ConfirmCallback, question.Title, question.Content);
            _refusal = question.RefuseCallback;
        }

        return base.OnOpen(param);
    }

    public void OnOpen(Action? action, string title, string content)
    {
        (_action, _refusal) = (action, null);
        TxtQuestion.Value = content;
        TxtTitle.Value = title;
    }

    protected override void OnEventOnConfirmAction() => Answer(_action);

    protected override void OnEventOnCloseAction() => Answer(_refusal);

    /// <summary>Once: the window closes a little later, and a second tap must not answer again.</summary>
    private void Answer(Action? answer)
    {
        (_action, _refusal) = (null, null);
        Close();
        answer?.Invoke();
    }
}
