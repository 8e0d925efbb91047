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

    protected override void OnEventOnConfirmAction()
    {
        Close();
        _action?.Invoke();
    }

    protected override void OnEventOnCloseAction()
    {
        Close();
        _refusal?.Invoke();
    }
}
