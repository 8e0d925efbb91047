using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The times of the raceway.</summary>
internal sealed class Record : GameWidget
{
    private readonly Text _current;

    public Record(GameFreeRoamPanel panel) : base(panel, nameof(Record))
    {
        _current = Find<Text>("CurRecord/TovanText");
        SetCurrent("00:00:00");
        this.Listen<bool>(UIEventName.SetRacewayRecordEnable, SetActive);
        this.Listen<string>(UIEventName.UpdateCurrentRecord, SetCurrent);
        this.Listen<string, string>(UIEventName.UpdateRacewayRecord, (best, last) =>
        {
            SetRow("Left/BestRecord", best);
            SetRow("Left/LastRecord", last);
        });
    }

    private void SetCurrent(string time) => WriteTime(_current, time, "40.17");

    private void SetRow(string row, string time)
    {
        Find(row).SetActive(time.Length > 0);
        Find<Text>(row + "/Number").Value = time;
    }
}
