using QaviBind;
using QaviFramework;
using Tovan.AssetModule;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>The running interface, with all screens that the tests declare.</summary>
public abstract class PanelWorld : FreshWorld
{
    protected PanelWorld()
    {
        TestPanel.Settings.Clear();
        TestPanel.Opening = static _ => GameTask.FromResult(true);
        Begin();
        TestPanel.Told.Clear();
    }

    protected static PanelMgr Panels => PanelMgr.Inst;

    protected static void Begin()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        Kernel.Inst.RegisterModule(assets).RegisterModule(new QaviManager(Screens())).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
    }

    protected static void Frames(int count = 20)
    {
        for (int i = 0; i < count; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    /// <summary>The panels of a layer, those behind first; hidden ones in brackets.</summary>
    protected static string Stack(EPanelLayer layer = EPanelLayer.Panel) =>
        string.Join(' ', Panels.GetLayerPanelInfoList(layer)!.Select(static info => info.ActiveSelf ? info.Name : $"({info.Name})"));

    private static List<UIBindVo> Screens()
    {
        List<UIBindVo> screens = [];
        foreach (Type type in typeof(PanelWorld).Assembly.GetTypes().Where(static t => t.IsSubclassOf(typeof(UIBase)) && !t.IsAbstract))
        {
            string location = "tests/" + type.Name;
            Assets.Provide(location, () => Template.Make(type.Name, root => Fill(root, type)));
            screens.Add(new UIBindVo
            {
                CodeType = type.IsSubclassOf(typeof(BasePanel)) ? typeof(BasePanel) : type.IsSubclassOf(typeof(BaseView)) ? typeof(BaseView) : typeof(BaseComponent),
                BaseType = type.BaseType!,
                CreatorType = type,
                PkgName = "Tests",
                ResName = type.Name,
                ResPath = location,
            });
        }

        return screens;
    }

    internal static void Fill(SceneObject root, Type type)
    {
        root.AddComponent<RectTransform>().FillParent();
        UIBindCDETable table = root.AddComponent<UIBindCDETable>();
        table.ComponentTable = root.AddComponent<UIBindComponentTable>();
        table.DataTable = root.AddComponent<UIBindDataTable>();
        table.EventTable = root.AddComponent<UIBindEventTable>();
        table.PkgName = "Tests";
        table.ResName = type.Name;
        type.GetMethod("BuildLayout")?.Invoke(null, [root, table]);
    }
}
