using QaviFramework;
using Tovan.AssetModule;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Tests.Match;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Tests.Hud;

/// <summary>What the driver reads, over a match that the test writes.</summary>
public sealed class HudTests : FreshWorld
{
    private readonly LogLines _log = new();
    private readonly DeskMatch _match;
    private readonly GameHUDPanel _hud;

    public HudTests()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        GameplayConfig tables = new();
        Core.Core.Inst.RegisterModule(assets).RegisterModule(tables).RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        GameTask loaded = tables.LoadConfig();
        PlayedGame.Wait(() => PanelMgr.Inst.Enabled && loaded.IsDone, "the interface");
        _match = new DeskMatch();
        new SceneObject("Cars").AddComponent<CarManager>();
        for (int uid = 1; uid <= 3; uid++)
        {
            _match.Common.Players.Add(DeskMatch.Driver(uid, uid));
        }

        _match.Common.GameMode = (int)GameMode.Solo_Desert;
        _match.Common.State = (int)GameState.Running;
        _match.State.PrivateDataMap.PlayerData.Gold = 100;
        _match.Send();
        GameTask<GameHUDPanel?> opened = PanelMgr.Inst.OpenPanelAsync<GameHUDPanel, long>(TimeUtil.GetServerTimestamp() + 60_000);
        PlayedGame.Wait(() => opened.IsDone, "the display");
        _hud = opened.Result!;
        Frames(2);
    }

    public override void Dispose()
    {
        _match.Dispose();
        _log.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Gold_is_counted_when_its_coin_arrives()
    {
        Assert.Equal("100", Text("Content/Coin/CoinBg/TextCoin"));
        _match.State.PrivateDataMap.PlayerData.Gold = 150;
        _match.Send();
        Core.Core.Event.Invoke(EventName.GET_GOLD, new PushGetGold { Uid = DeskMatch.Self, Count = 50, Source = (int)GoldSource.GoldSourceKillNeutral });
        Frames(100);
        Assert.Equal("100", Text("Content/Coin/CoinBg/TextCoin"));
        Frames(60);
        Assert.Equal("150", Text("Content/Coin/CoinBg/TextCoin"));

        _match.State.PrivateDataMap.PlayerData.Gold = 20;
        _match.Send();
        Frames(1);
        Assert.Equal("20", Text("Content/Coin/CoinBg/TextCoin"));
        Assert.Empty(_log.Errors);
    }

    private static void Frames(int count) => FrameLoop.RunUntil(static () => false, count);

    private string Text(string name) => _hud.OwnerRectTransform.FindChildByName(name)!.GetComponent<Engine.Interface.Text>()!.Value;
}
