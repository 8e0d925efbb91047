using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A finished match in a player's list.</summary>
public sealed class BattleRecordItem : UIItem
{
    private BattleRecordItemParts _parts = null!;
    private MethodTeamNum _teamSize = null!;
    private GameRecordInfo? _recordInfo;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new BattleRecordItemParts(transform);
        _teamSize = new MethodTeamNum(_parts.MethodTeamNum.Root);
        _parts.BtnMoreInfo.Clicked.Add(OnMoreInfo);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is not GameRecordInfo record)
        {
            return;
        }

        _recordInfo = record;
        _parts.TxtMethod.Value = UIUtils.GetModeName(record.GameMode);
        _parts.TxtMatchSettleTime.Value = DateTimeUtils.ShowTimeStampStdTxt(record.EndTimestampMs, "HH:mm dd/MM/yyyy");
        _parts.TxtAliveTime.Value = DateTimeUtils.ShowTimeSpanStandardText(record.AliveDurationSec);
        _parts.TxtWinCount.Value = record.PkWimTimes.ToString(CultureInfo.InvariantCulture);
        _parts.TxtRank.Value = record.Rank.ToString(CultureInfo.InvariantCulture);
        _teamSize.UpdateData((GameMode)record.GameMode);
        _parts.Qualifying.SetActive(((GameMode)record.GameMode).IsRanking());
        _parts.ImgFinal.SetActive(record.EnterFinal);
    }

    public void OnMoreInfo() => Kernel.Inst.UI!.OpenPanel(PanelName.BattleRecordDetailPanel, _recordInfo!);
}
