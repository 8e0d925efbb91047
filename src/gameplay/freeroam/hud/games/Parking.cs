using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What to do on the parking ground, and how long there is.</summary>
internal sealed class Parking : GameWidget
{
    public Parking(GameFreeRoamPanel panel) : base(panel, panel.Parking)
    {
        this.Listen(UIEventName.SetParkingActive, SetActive);
        this.Listen(UIEventName.SetParkingContent, text => panel.ParkingContent.Value = text);
        this.Listen(UIEventName.SetParkingTime, left => WriteTime(panel.ParkingTime, left, "32"));
    }
}
