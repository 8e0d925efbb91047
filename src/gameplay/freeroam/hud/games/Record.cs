using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The times of the raceway.</summary>
internal sealed class Record : GameWidget
{
    public Record(GameFreeRoamPanel panel) : base(panel, panel.Record)
    {
        SetCurrent("00:00:00");
        this.Listen(UIEventName.SetRacewayRecordEnable, SetActive);
        this.Listen(UIEventName.UpdateCurrentRecord, SetCurrent);
        this.Listen(UIEventName.UpdateRacewayRecord, (best, last) =>
        {
            SetRow(panel.BestRecord, panel.BestTime, best);
            SetRow(panel.LastRecord, panel.LastTime, last);
        });
    }

    private void SetCurrent(string time) => WriteTime(Panel.CurrentTime, time, "40.17");

    private static void SetRow(RectTransform row, Text number, string time)
    {
        row.SetActive(time.Length > 0);
        number.Value = GameTimes.Read(time);
    }
}
