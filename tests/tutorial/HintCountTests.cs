using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;
using Vantorra.Logic.Tutorial.Weak;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>How often a beginner is told something.</summary>
public sealed class HintCountTests : Valley
{
    [Theory]
    [InlineData(typeof(WeakGuide03), false, true)]    // he had the time to read it, and has never seen the map
    [InlineData(typeof(WeakGuide03), true, false)]    // he knows the map now
    [InlineData(typeof(WeakGuide04_1), true, true)]   // and here another hint is still to follow
    public void A_hint_stops_for_good_only_when_he_has_done_what_it_says_and_nothing_else_waits_for_it(Type kind, bool opensMap, bool comesAgain)
    {
        Open();

        // What was counted before is kept in a file.
        Kernel.LocalSave.WriteFileText(WeakGuideManager.GlobalWeakGuideTimesKey, "");
        WeakGuideManager hints = new SceneObject("Hints").AddComponent<WeakGuideManager>();
        ScriptableWeakGuide hint = (ScriptableWeakGuide)Activator.CreateInstance(kind)!;
        hint.Config = Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.WeakGuideTable.Get(kind.Name);
        hint.Init();
        hint.Executing = true;
        if (opensMap)
        {
            Kernel.Event.Invoke(default(GamingMinimapUIOpen));
        }
        else
        {
            hint.EndAction(true);
        }

        hints.Consume(hint);
        Assert.Equal(comesAgain, hints.HasGlobalTimesLeft(hint));
    }

    [Fact]
    public void The_map_stays_closed_when_he_puts_it_away_before_the_hint_on_it_has_its_turn()
    {
        Open();
        WeakGuide04_2 hint = new() { Config = Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.WeakGuideTable.Get(nameof(WeakGuide04_2)) };
        hint.Init();
        hint.Executing = true;
        hint.OnExecute();

        Assert.False(PanelMgr.Inst.PanelIsOpening(PanelName.MinimapPanel));
        Assert.True(hint is { ExecuteOver: true, IsSuccess: false });
    }
}
