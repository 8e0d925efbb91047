using System.Globalization;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A match looked at again: how it went, and for whom.</summary>
public partial class BattleRecordDetailPanel
{
    private const int FromRecord = 4;
    private const double SecondsBeforeRows = 0.33;
    private const float SecondsPerRow = 0.1f;
    private const int bgWidth = 2641;

    /// <summary>By the number of players.</summary>
    private static readonly int[] bgheight = [490, 643, 795, 953];

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Get<GameRecordInfo>() is not { } record)
        {
            return GameTask.FromResult(false);
        }

        int height = bgheight[Math.Clamp(record.Detail.Count, 1, bgheight.Length) - 1];
        (RectBg.Width, RectBg.Height) = (bgWidth, height);
        (RectBg2.Width, RectBg2.Height) = (bgWidth, height);
        ImgModeBg.Sprite = UIUtils.GetBattleDetailPanelBg(record.GameMode);
        TxtMethod.Value = UIUtils.GetModeName(record.GameMode);
        new MethodTeamNum(TsfMethodTeamNum).UpdateData((GameMode)record.GameMode);
        TsfFinalWinner.SetActive(record.IsWinner);
        ImgFinal.SetActive(record.EnterFinal);
        TxtRank.Value = string.Create(CultureInfo.InvariantCulture, $"<size=200>{record.Rank}</size><color=#9F9F9F>/{record.TeamCount}</color>");
        ShowRows(record).Forget();
        return base.OnOpen(param);
    }

    protected override void OnEventOnCloseAction() => Close();

    /// <summary>One after the other; nothing waits for them.</summary>
    private async GameTask ShowRows(GameRecordInfo record)
    {
        await GameTask.Delay(SecondsBeforeRows, DestroyToken);
        foreach (GameRecordDetailInfo detail in record.Detail.Take(bgheight.Length))
        {
            if (QaviFactory.Instantiate<PlayerRecordItem>(TsfInfoList) is { } row)
            {
                row.Update(detail);
                row.SetOnClick(uid => GamingPeripheralSystem.Instance.GetModule<FriendModule>()!.AddFriend(uid, FromRecord, () => row.Update(null)));
                _ = Tween.Number(0, 1, SecondsPerRow, alpha => row.Alpha = alpha, row.OwnerGameObject);
                await GameTask.Delay(SecondsPerRow, DestroyToken);
            }
        }
    }
}
