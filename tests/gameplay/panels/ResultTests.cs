using QaviFramework;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay.Tests.Panels;

/// <summary>How did it end, and who did what for it?</summary>
public sealed class ResultTests : FreshWorld
{
    [Fact]
    public void A_team_reads_its_place_and_a_row_for_each_of_its_drivers_in_the_order_of_their_seats()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        Kernel.Inst.RegisterModule(assets).RegisterModule(new GameplayConfig())
            .RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
        GameTask tables = Kernel.Inst.GetModule<IGameplayConfig>()!.LoadConfig();
        Assert.True(FrameLoop.RunUntil(() => tables.IsDone));
        using DeskMatch match = new(new Team.GameController());
        match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        match.Common.State = (int)GameState.Running;
        match.Common.Players.AddRange([DeskMatch.Driver(3, 2), DeskMatch.Driver(DeskMatch.Self, 1, 2), DeskMatch.Driver(2, 1), DeskMatch.Driver(4, 2, 2)]);
        match.Common.Players[1].Rank = 2;
        match.Send();

        int told = 0;
        Kernel.Event.AddListener(UIEventName.EnterGameResult, () => told++);
        GameTask<BasePanel?> opened = PanelMgr.Inst.OpenPanelAsync(PanelName.GameTeamResultPanel, true);
        Assert.True(FrameLoop.RunUntil(() => opened.IsDone));
        FrameLoop.RunUntil(static () => false, 5);
        GameTeamResultPanel panel = (GameTeamResultPanel)opened.Result!;
        Assert.Equal((1, true), (told, panel.BtnToWatchMode.SceneObject.ActiveSelf));
        Assert.Equal(("2", "2", false), (panel.RankNum2.Value, panel.RankTotal2.Value, panel.View_1.SceneObject.ActiveSelf));
        Assert.Equal(["2", "1"], Enumerable.Range(0, panel.LayoutRankList.ShownCount).Select(i => panel.LayoutRankList.ShownAt(i).Rect.FindChildByName("TxtPlayerName")!.GetComponent<Text>()!.Value));
    }
}
