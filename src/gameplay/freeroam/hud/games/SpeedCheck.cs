using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How fast a speed trap has seen the car.</summary>
internal sealed class SpeedCheck : GameWidget
{
    private const double SecondsToRead = 3;

    public SpeedCheck(GameFreeRoamPanel panel) : base(panel, nameof(SpeedCheck))
    {
        Text speed = Find<Text>("CurRecord/Number");
        this.Listen<string>(UIEventName.ShowSpeedCheck, kmh =>
        {
            speed.Value = kmh;
            SetActive(true);
            HideLater(SecondsToRead).Forget();
        });
    }
}
