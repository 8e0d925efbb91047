using cfg;
using Tovan.Core;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What happens in a match, in short lines in the sky. Three places show at the same time; which one a line takes is written in its table.</summary>
public partial class GameTipBanner
{
    private GameTipQueue[] _gameTips = [];

    protected override void Initialize()
    {
        _gameTips = [new GameTipQueue(TsfBanner1), new GameTipQueue(TsfBanner2), new GameTipQueue(TsfBanner3)];
        this.Listen(GameplayEvent.CommonGameTip, OnShowGameTipUI);
        this.Listen(GameplayEvent.DuelStart, OnDuelStart);
    }

    protected override void OnUpdate(float dt)
    {
        Content.AnchoredPosition = GamePlay.Tip.Shift;
        foreach (GameTipQueue place in _gameTips)
        {
            place.Update(dt);
        }
    }

    public void ClearAllQueue()
    {
        foreach (GameTipQueue place in _gameTips)
        {
            place.Clear();
        }
    }

    /// <summary>In free roam a duel is agreed on: what was said of that waits behind the duel's own words, and is old once the cars race.</summary>
    private void OnDuelStart(GamePlay.Model.IPkData duel)
    {
        if (duel is GamePlay.Model.FreeRoamMatchInfoModelData && duel.ContainsUid(Kernel.Inst.Account!.Uid))
        {
            ClearAllQueue();
        }
    }

    private void OnShowGameTipUI(GameTipType type, List<string> texts)
    {
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.GameTipsConfigs.GetOrDefault(type) is not { } row)
        {
            Kernel.Log.Error($"News of the kind {type} have no row in their table.");
            return;
        }

        GameTipItem tip = type switch
        {
            GameTipType.CoutDownNum => new CountDownGameTipItem(),
            GameTipType.FinalCountDown => new CountDownAlarmTipItem(),
            GameTipType.AirdropPreview => new AirdropPreviewTipItem(),
            GameTipType.ArenaShrinkTip or GameTipType.ArenaShrinkAlarm => new SecondsGameTipItem(),
            _ => new GameTipItem(),
        };
        tip.SetData(row, texts);
        _gameTips[row.PosType is 2 or 3 ? row.PosType - 1 : 0].Push(tip);
    }
}
