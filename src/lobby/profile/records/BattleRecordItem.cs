using System.Globalization;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A finished match in a player's list.</summary>
public sealed class BattleRecordItem : UIItem
{
    private TovanText _mode = null!;
    private TovanText _endTime = null!;
    private TovanText _aliveTime = null!;
    private TovanText _wins = null!;
    private TovanText _rank = null!;
    private TovanImage? _ranked;
    private TovanImage? _final;
    private MethodTeamNum _teamSize = null!;
    private GameRecordInfo? _recordInfo;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _mode = transform.GetComponentFromChild<TovanText>("TxtMethod")!;
        _endTime = transform.GetComponentFromChild<TovanText>("TxtMatchSettleTime")!;
        _aliveTime = transform.GetComponentFromChild<TovanText>("TxtAliveTime")!;
        _wins = transform.GetComponentFromChild<TovanText>("TxtWinCount")!;
        _rank = transform.GetComponentFromChild<TovanText>("TxtRank")!;
        _ranked = transform.GetComponentFromChild<TovanImage>("Qualifying");
        _final = transform.GetComponentFromChild<TovanImage>("ImgFinal");
        _teamSize = new MethodTeamNum(transform.Find("MethodTeamNum")!);
        transform.GetComponentFromChild<TovanButton>("BtnMoreInfo")!.Clicked.Add(OnMoreInfo);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is not GameRecordInfo record)
        {
            return;
        }

        _recordInfo = record;
        _mode.Value = UIUtils.GetModeName(record.GameMode);
        _endTime.Value = DateTimeUtils.ShowTimeStampStdTxt(record.EndTimestampMs, "HH:mm dd/MM/yyyy");
        _aliveTime.Value = DateTimeUtils.ShowTimeSpanStandardText(record.AliveDurationSec);
        _wins.Value = record.PkWimTimes.ToString(CultureInfo.InvariantCulture);
        _rank.Value = record.Rank.ToString(CultureInfo.InvariantCulture);
        _teamSize.UpdateData((GameMode)record.GameMode);
        _ranked.SetActive(((GameMode)record.GameMode).IsRanking());
        _final.SetActive(record.EnterFinal);
    }

    public void OnMoreInfo() => Kernel.Inst.UI!.OpenPanel(PanelName.BattleRecordDetailPanel, _recordInfo!);
}
