using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How the boards count.</summary>
public partial class RankingTipUIView
{
    protected override void Initialize() => ExitButton.Clicked.Add(OnExitButtonClick);

    /// <param name="screen">What was seen before; none without a window.</param>
    public void SetBackground(Sprite? screen)
    {
        if (screen is not null)
        {
            Mask.SetTexture(screen);
        }
    }

    private void OnExitButtonClick() => Close();
}
