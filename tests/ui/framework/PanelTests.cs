using QaviFramework;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>The life of a panel, also where something goes wrong in it.</summary>
public sealed class PanelTests : PanelWorld
{
    [Fact]
    public void A_panel_hears_of_its_life_in_order()
    {
        Ui.OpenPanel("A");
        Frames();
        Ui.OpenPanel("B");
        Frames();
        Ui.ClosePanel("A");
        Frames();
        Assert.Equal(["enable A", "open A", "disable A", "enable B", "open B", "close A", "destroy A"], TestPanel.Told);
    }

    [Theory]
    [InlineData("throws")]
    [InlineData("says no")]
    public void A_panel_that_cannot_open_closes_again_and_what_lay_below_comes_back(string how)
    {
        Ui.OpenPanel("A");
        Frames();
        TestPanel.Opening = _ => how == "throws" ? throw new InvalidOperationException("no data") : GameTask.FromResult(false);
        using LogLines log = new();
        Ui.OpenPanel("B");
        Frames();
        Assert.Equal("A", Stack());
        Assert.Equal(how == "throws" ? 1 : 0, log.Errors.Count);
        Assert.All(log.Errors, static line => Assert.StartsWith("ResNameB, err=no data", line, StringComparison.Ordinal));

        TestPanel.Opening = static _ => GameTask.FromResult(true);
        Ui.OpenPanel("B");
        Frames();
        Assert.Equal("(A) B", Stack());
    }

    [Fact]
    public void A_panel_that_never_finishes_opening_is_named_and_holds_up_nobody()
    {
        TestPanel.Opening = static name => name == "A" ? new GameTaskSource<bool>().Task : GameTask.FromResult(true);
        using LogLines log = new();
        Ui.OpenPanel("A");
        Ui.OpenPanel("B");
        Clock.TimeScale = 0;
        Frames(480);
        Assert.Equal("A", Stack());
        Frames(40);
        Assert.Equal("(A) B", Stack());
        Assert.Contains("Open A ", Assert.Single(log.Errors), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // kept for its next open
    public void A_panel_can_close_while_it_is_still_opening(bool isCached)
    {
        GameTaskSource<bool> data = new();
        TestPanel.Settings["A"] = new PanelSettings(Options: isCached ? EPanelOption.ForeverCache : EPanelOption.None);
        TestPanel.Opening = _ => data.Task;
        Panels.OpenPanel("A");
        Frames();
        Panels.ClosePanel("A");
        Frames();
        data.SetResult(true);
        Frames();
        Assert.Equal("", Stack());
        Assert.Equal(isCached, Panels.ExistPanel("A"));
        Assert.False(Panels.ActiveSelf("A"));
        Assert.True(Panels.CanLayerBlockOption);
    }

    [Fact]
    public void A_panel_that_opens_while_it_closes_is_open_in_the_end()
    {
        Panels.OpenPanel("A");
        Frames();
        Panels.ClosePanel("A");
        Panels.OpenPanel("A");
        Frames();
        Assert.Equal("A", Stack());
    }

    [Fact]
    public void The_player_has_to_wait_while_a_window_moves()
    {
        TestPanel.Settings["A"] = new PanelSettings(Motion: 1);
        Clock.TimeScale = 0;
        Ui.OpenPanel("A");
        Frames(4);
        Assert.False(Panels.CanLayerBlockOption);
        Frames(12);
        Assert.True(Panels.CanLayerBlockOption);

        // It shows already, so it does not come once more.
        Ui.OpenPanel("A");
        Frames(4);
        Assert.True(Panels.CanLayerBlockOption);
    }

    [Fact]
    public void Bans_for_a_time_and_bans_by_code_do_not_free_each_other()
    {
        Panels.BanLayerOption(0.2f);
        int code = Panels.BanLayerOptionForever();
        Frames(20);
        Assert.False(Panels.CanLayerBlockOption);
        Panels.BanLayerOption(0.2f);
        Panels.RecoverLayerOptionForever(code);
        Assert.False(Panels.CanLayerBlockOption);
        Frames(20);
        Assert.True(Panels.CanLayerBlockOption);
    }

    [Theory]
    [InlineData(EPanelOption.None, 3, false)]
    [InlineData(EPanelOption.ForeverCache, 1000, true)]
    [InlineData(EPanelOption.TimeCache, 400, true)]
    [InlineData(EPanelOption.TimeCache, 600, false)] // ten seconds are over
    public void A_closed_panel_is_kept_as_long_as_its_options_say(EPanelOption options, int frames, bool isKept)
    {
        TestPanel.Settings["A"] = new PanelSettings(Options: options);
        Ui.OpenPanel("A");
        Frames();
        BasePanel? first = Panels.GetPanel<A>();
        Ui.ClosePanel("A");
        Frames(frames);
        Assert.Equal(isKept, Panels.ExistPanel("A"));
        Ui.OpenPanel("A");
        Frames(600);
        Assert.Equal(isKept, ReferenceEquals(first, Panels.GetPanel<A>()));
        Assert.Equal("A", Stack());
    }

    [Fact]
    public void A_panel_that_must_stay_only_gives_way_to_the_end_of_all()
    {
        TestPanel.Settings["A"] = new PanelSettings(Options: EPanelOption.DisClose);
        Ui.OpenPanel("A");
        Frames();
        using LogLines log = new();
        Ui.CloseLayerPanel(EPanelLayer.Any);
        Ui.ClosePanel("A");
        Frames();
        Assert.Equal("A", Stack());
        Assert.Equal(["A 这个界面禁止被关闭 请检查"], log.Errors);
        Panels.ClosePanels();
        Frames();
        Assert.Equal("", Stack());
    }

    [Fact]
    public void The_dark_sheet_lies_right_behind_the_front_panel_that_asks_for_it()
    {
        TestPanel.Settings["A"] = new PanelSettings(Layer: EPanelLayer.Popup, Window: EWindowOption.TranslucentBlackground);
        TestPanel.Settings["B"] = new PanelSettings(Layer: EPanelLayer.Popup, Priority: 5);
        TestPanel.Settings["C"] = new PanelSettings(Layer: EPanelLayer.Popup, Priority: 1);
        foreach (string name in new[] { "A", "B", "C" })
        {
            Ui.OpenPanel(name);
            Frames();
        }

        Assert.Equal(["TranslucentBlackground", "A", "C", "B"], Children());
        Ui.ClosePanel("A");
        Frames();
        Assert.Equal(["C", "B"], Children());

        static IEnumerable<string> Children() =>
            Enumerable.Range(0, Panels.GetLayerRect(EPanelLayer.Popup)!.ChildCount).Select(static i => Panels.GetLayerRect(EPanelLayer.Popup)!.GetChild(i).Name.Replace("(Clone)", "", StringComparison.Ordinal));
    }

    [Fact]
    public void The_game_begins_anew_with_panels_open()
    {
        Ui.OpenPanel("A");
        Ui.OpenPanel("B");
        Frames();
        Ui.OpenPanel("C");
        using LogLines log = new();
        Kernel.Inst.CloseForRestart();
        Frames();
        Assert.Equal(2, TestPanel.Told.Count(static t => t.StartsWith("destroy", StringComparison.Ordinal)));

        Begin();
        Ui.OpenPanel("A");
        Frames();
        Assert.Equal("A", Stack());
        Assert.Empty(log.Errors);
        Assert.Single(Scenes.Survivors.Roots, static root => root.Name.StartsWith(PanelMgr.UIRootName, StringComparison.Ordinal));
    }

    private static IUIManager Ui => Kernel.Inst.UI!;
}
