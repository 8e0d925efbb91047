/*
 * Wires the developer console to the game and carries out the actions that need the panel itself.
 * Initialize lets each ConsoleControl attach itself, fills in the content version, starts the
 * readings and hides the tools; OnOpen then admits debug builds only. The internal methods are
 * what such controls can call, and they reach scene nodes by name through At and Find. The OnEvent
 * overrides pass straight on to the UI, the lobby or ContentTools.
 */
using Qavi;
using QaviFramework;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Debug;

/// <summary>The console of those who build the game. Its readings and its button stay while the tools are hidden.</summary>
/// <remarks>What each control does stands in <see cref="ConsoleControls"/>.</remarks>
public sealed partial class DebugPanel
{
    /// <summary>The scene in which new players are led through their first drive.</summary>
    private const string GuideScene = "Guide";

    /// <summary>
    /// Looked up at each use, so the panel holds no module of its own.
    /// </summary>
    private static IGamingPeripheralSystem Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>()!;

    internal string ChosenLanguage => LangDropdown.Options[LangDropdown.Value].Text;

    protected override void Initialize()
    {
        ContentVersion.Keep();
        foreach (ConsoleControl control in ConsoleControls.All)
        {
            control.Wire(this);
        }

        // Any edit turns the text black, which takes back the red or green that ShowVersionSetting
        // gave it.
        VersionInputField.Changed.Add(_ => VersionInputField.Display!.Colour = Colour.Black);
        TxtResVersion.Value = "v" + Kernel.Inst.GetModule<IAssetsManager>()!.GetDefaultPackageVersion();
        BeginReadings();
        ToolsRectTransform.SceneObject.SetActive(false);
    }

    /// <summary>Whoever asks for it: players have no console.</summary>
    protected override GameTask<bool> OnOpen() => GameTask.FromResult(AppConfig.IsDebug);

    protected override void OnEventOpenCustomRoomAction() => Kernel.Inst.UI!.OpenPanel(PanelName.RoomMainPanel);

    protected override void OnEventLogoutAction() => Lobby.Logout();

    protected override void OnEventBoardcast1Action() => ContentTools.ShowBoardCast(InputBoardCast1TovanInputField.Value);

    protected override void OnEventBoardcast2Action() => ContentTools.ShowBoardCast(InputBoardCast2TovanInputField.Value);

    internal void OnClickBtnDebug()
    {
        ToolsRectTransform.SceneObject.SetActive(!ToolsRectTransform.SceneObject.ActiveSelf);
        // Runs on hiding as well as on showing, so the graphics controls are up to date whenever
        // the tools appear.
        RefreshGraphicsSettingsUI();
    }

    internal void Leave() => Close();

    internal string TextOf(string field) => Find<InputField>(field).Value;

    internal void SetActive(string name, bool isActive) => At(name).SceneObject.SetActive(isActive);

    internal void EnterGuide(bool isRecordScene)
    {
        Lobby.EnterState<NewbieGuideSubModule, bool>(isRecordScene);
        ToolsRectTransform.SceneObject.SetActive(false);
    }

    internal void LeaveGuide()
    {
        // Outside the guide scene nothing may be completed or left, so the tip is all that
        // happens.
        if (Scenes.Active.Name != GuideScene)
        {
            Tip.Show("当前不在新手教程场景！");
            return;
        }

        // The guide is completed before the lobby changes state; without a guide manager the way
        // to the hall is still taken.
        Kernel.Inst.GetModule<INewbieGuideManager>()?.DebugCompleteGuide();
        Lobby.GotoHallFromLoginOrNewbieGuide();
        ToolsRectTransform.SceneObject.SetActive(false);
    }

    /// <summary>Red while a version is forced, green otherwise, black once it is changed.</summary>
    internal void ShowVersionSetting()
    {
        SetActive("PackageVersionSetting", true);
        VersionInputField.SetSilently(Kernel.Inst.GetModule<IAssetsManager>()!.GetDefaultPackageVersion());
        // Set after the text, so the colour holds even if setting the text were to touch it.
        VersionInputField.Display!.Colour = ContentVersion.IsForced ? new Colour(1, 0, 0) : new Colour(0, 1, 0);
    }

    /// <summary>
    /// A wrong or renamed node fails here with its name in the message, not later as a bare null.
    /// </summary>
    private Transform At(string name) => OwnerRectTransform.FindChildByName(name) ?? throw new InvalidOperationException($"The console has no '{name}'.");

    /// <summary>
    /// The node must carry a T: a missing component is not checked here and would only show in the
    /// caller.
    /// </summary>
    private T Find<T>(string name) where T : Component => At(name).GetComponent<T>()!;
}
