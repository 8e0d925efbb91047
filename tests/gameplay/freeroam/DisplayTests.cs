using QaviFramework;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Tests.Match;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.Tests.FreeRoam;

/// <summary>Free roam's own display lies over that of all matches.</summary>
public sealed class DisplayTests : FreshWorld
{
    [Fact]
    public void One_button_with_one_key_leads_to_the_settings()
    {
        using LogLines log = new();
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        GameplayConfig tables = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(tables).RegisterModule(new Translate.TranslateManager()).RegisterModule(new AudioManager.AudioManager()).RegisterModule(new DeviceInfo.DeviceInfoManager())
            .RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        GameTask loaded = tables.LoadConfig();
        PlayedGame.Wait(() => PanelMgr.Inst.Enabled && loaded.IsDone, "the interface");
        GameTask measured = Kernel.Inst.GetModule<IDeviceInfoManager>()!.CheckPerformance();
        PlayedGame.Wait(() => measured.IsDone, "the graphics levels");
        using DeskMatch match = new(new GamePlay.FreeRoam.GameController());
        new SceneObject("Cars").AddComponent<CarManager>();
        match.Common.Players.Add(DeskMatch.Driver(DeskMatch.Self, 1));
        match.Common.GameMode = (int)GameMode.FreeRoam;
        match.Send();
        PlayedGame.Wait(static () => PanelMgr.Inst.ActiveSelf(PanelName.GameHUDPanel) && PanelMgr.Inst.ActiveSelf(PanelName.GameFreeRoamPanel), "the displays");
        for (int i = 0; i < 30; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        ButtonKeys gear = Assert.Single(SceneObject.FindComponents<ButtonKeys>(), static button => button.Keys.Contains(Key.Escape) && button.SceneObject.Name.StartsWith("BtnSetting", StringComparison.Ordinal));
        PlayedGame.Wait(() => gear.GetComponent<Button>()!.CanInteract, "the button");
        PointerEvent press = new();
        foreach (IPointerClick part in gear.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }

        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.ActiveSelf(PanelName.SettingsPanel), 500), string.Join("\n", log.Errors));
    }
}
