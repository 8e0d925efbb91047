using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How fast a speed trap has seen the car.</summary>
internal sealed class SpeedCheck : GameWidget
{
    private const double SecondsToRead = 3;

    public SpeedCheck(GameFreeRoamPanel panel) : base(panel, panel.SpeedCheck)
    {
        this.Listen(UIEventName.ShowSpeedCheck, kmh =>
        {
            panel.CheckedSpeed.Value = kmh;
            SetActive(true);
            HideLater(SecondsToRead).Forget();
        });
    }
}
