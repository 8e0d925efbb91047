using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What to do on the parking ground, and how long there is.</summary>
internal sealed class Parking : GameWidget
{
    public Parking(GameFreeRoamPanel panel) : base(panel, nameof(Parking))
    {
        Text content = Find<Text>("Root/Current/Content");
        Text time = Find<Text>("Root/Current/Time");
        this.Listen<bool>(UIEventName.SetParkingActive, SetActive);
        this.Listen<string>(UIEventName.SetParkingContent, text => content.Value = text);
        this.Listen<string>(UIEventName.SetParkingTime, left => WriteTime(time, left, "32"));
    }
}
