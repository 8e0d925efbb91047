using QaviBind;
using QaviFramework;
using Tovan.AssetModule;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;

namespace Tovan.Stage;

/// <summary>Opens one screen of the game alone, with samples for what code would fill in.</summary>
public static class ScreenStand
{
    /// <summary>How many entries a list shows when nothing else is said.</summary>
    private const int UsualRows = 12;

    /// <summary>The interface, with every screen bare.</summary>
    public static void Begin()
    {
        ContentReader.KeepsSamples = true;
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        GameTask started = Kernel.Inst.RegisterModule(assets).RegisterModule(new QaviManager(BareScreens.All)).RunAsync();
        FrameLoop.RunUntil(() => started.IsDone);
    }

    /// <returns>None when it could not be made; the log says why.</returns>
    public static SceneObject? Open(string name)
    {
        UIBindVo screen = BareScreens.All.Find(s => s.ResName == name);
        AddSamples(screen.ResPath);
        SceneObject? shown;
        if (screen.CodeType == typeof(BasePanel))
        {
            GameTask opened = PanelMgr.Inst.OpenPanelAsync(name);
            FrameLoop.RunUntil(() => opened.IsDone);
            shown = PanelMgr.Inst.GetPanelInfo(name)?.UIBasePanel?.OwnerGameObject;
        }
        else
        {
            RectTransform layer = PanelMgr.Inst.GetLayerRect(EPanelLayer.Panel)!;
            shown = QaviFactory.Instantiate(screen, screen.CodeType == typeof(BaseView) ? layer : MakeStand(layer))?.OwnerGameObject;
        }

        if (shown is null)
        {
            return null;
        }

        shown.SetActive(true);

        foreach (RecycledView list in shown.GetComponentsInChildren<RecycledView>())
        {
            Fill(list);
        }

        return shown;
    }

    /// <summary>A part of other screens stands in the middle, as wide as a list.</summary>
    private static RectTransform MakeStand(RectTransform layer) =>
        (RectTransform)ContentReader.ReadTemplate("<box at='fill'><col at='centre' w='1200' align='centre middle' /></box>", "stand")!.Instantiate(layer).Transform.GetChild(0);

    /// <summary>From the file "HallPanel-sample.xml" beside the layout, if there is one.</summary>
    private static void AddSamples(string layout)
    {
        string file = layout.Replace(".prefab", "-sample", StringComparison.Ordinal);
        if (Assets.Exists(file) && Assets.Load<Template>(layout) is { } template)
        {
            ContentReader.AddSamples(template, Assets.ReadText(file)!, file);
        }
    }

    /// <summary>Its templates one after the other, again and again.</summary>
    private static void Fill(RecycledView list)
    {
        string[] templates = [.. Enumerable.Range(0, list.Content.ChildCount).Select(i => list.Content.GetChild(i).Name)];
        if (templates.Length > 0 && list is RecycledGrid grid)
        {
            grid.Init(UsualRows, (_, index, _, _) => grid.NewRow(templates[index % templates.Length]));
        }
        else if (templates.Length > 0 && list is RecycledList rows)
        {
            rows.Init(UsualRows, (_, index) => rows.NewRow(templates[index % templates.Length]));
        }
    }
}
