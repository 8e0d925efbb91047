using QaviFramework;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>A panel that does as the test says and tells what happens to it.</summary>
public abstract class TestPanel : BasePanel
{
    /// <summary>In the order of events: "open A", "close A", "enable A", "disable A", "destroy A".</summary>
    public static List<string> Told { get; } = [];

    /// <summary>By the panel's name; the others are plain.</summary>
    public static Dictionary<string, PanelSettings> Settings { get; } = [];

    /// <summary>What a panel does while it opens; given its name.</summary>
    public static Func<string, GameTask<bool>> Opening { get; set; } = null!;

    public override EPanelLayer Layer => Own.Layer;

    public override EPanelOption PanelOption => Own.Options;

    public override EPanelStackOption StackOption => Own.Stack;

    public override EWindowOption WindowOption => Own.Window;

    public override int Priority => Own.Priority;

    public override int OpenAniType => Own.Motion;

    public override int CloseAniType => Own.Motion;

    private PanelSettings Own => Settings.GetValueOrDefault(GetType().Name) ?? PanelSettings.Plain;

    protected override GameTask<bool> OnOpen()
    {
        Tell("open");
        return Opening(UIResName);
    }

    protected override void OnClose() => Tell("close");

    protected override void OnEnable() => Tell("enable");

    protected override void OnDisable() => Tell("disable");

    protected override void OnDestroy() => Tell("destroy");

    private void Tell(string what) => Told.Add(what + " " + UIResName);
}

public sealed record PanelSettings(
    EPanelStackOption Stack = EPanelStackOption.Visible,
    EPanelOption Options = EPanelOption.None,
    EPanelLayer Layer = EPanelLayer.Panel,
    EWindowOption Window = EWindowOption.None,
    int Priority = 0,
    int Motion = 0)
{
    public static PanelSettings Plain { get; } = new();
}

public sealed class A : TestPanel;

public sealed class B : TestPanel;

public sealed class C : TestPanel;
