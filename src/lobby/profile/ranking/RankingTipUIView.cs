using Qavi;
using Tovan.Core.Extends;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How the boards count.</summary>
public partial class RankingTipUIView
{
    protected override void Initialize() => OwnerRectTransform.GetComponentFromChild<TovanButton>("Content/ExitButton")!.Clicked.Add(OnExitButtonClick);

    private void OnExitButtonClick() => Close();
}
