using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A short question in a match, to somebody who drives.</summary>
public partial class CommonConfirmSmallGameplayPanel
{
    private Action? _callback;

    protected override void Initialize() => Voices.Add(Sheet, VoiceKind.Board);

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is CommonConfirmSmallGameplayPanelParam question)
        {
            _callback = question.ConfirmCallback;
            TxtQuestion.Value = question.Content;
            TxtQuestion.FixMultiLine();
        }

        return base.OnOpen(param);
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction()
    {
        // The window closes a little later, and a second tap must not say yes again.
        Action? confirmed = _callback;
        _callback = null;
        confirmed?.Invoke();
        Close();
    }
}
