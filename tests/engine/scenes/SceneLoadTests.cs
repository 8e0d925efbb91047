/*
 * Checks loading scenes from a content folder that each test writes for itself. A load advances
 * while FrameLoop runs, and one without permission to activate waits at 0.9 with the old scene
 * still alive. Activation replaces the old scene in single mode and adds to it in additive mode. A
 * load that fails also ends, so that nobody waits for it forever.
 */
namespace Tovan.Engine.Tests.Scenery;

public class SceneLoadTests
{
    [Fact]
    public void A_scene_loads_by_short_name_or_location_and_replaces_all_but_the_survivors()
    {
        using ContentFolder folder = new(
            ("locations.json", """{ "locations": { "Assets/Game/Scenes/": "maps/scenes/" } }"""),
            ("maps/scenes/Desert.xml", "<scene><object name='Dune' /><object name='Oasis' active='false' /></scene>"),
            ("maps/scenes/City.xml", "<scene><object name='Tower' /></scene>"));
        SceneObject core = new("Core");
        EngineObject.KeepAcrossScenes(core);
        SceneObject passing = new("Passing");
        List<string> notices = [];
        Scenes.SceneLoaded += (scene, mode) => notices.Add($"{scene.Name} {mode}");
        Scenes.ActiveSceneChanged += (from, to) => notices.Add($"{from.Name} to {to.Name}");

        // The table in locations.json turns the start of this name into maps/scenes/, which leads
        // to maps/scenes/Desert.xml. City is later found by its short name alone.
        SceneLoad load = Scenes.Load("Assets/Game/Scenes/Desert", allowActivation: false);
        for (int i = 0; i < 5; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal((0.9f, false), (load.Progress, load.IsDone));
        // An engine object converts to false once it is destroyed, so this asks whether it still
        // lives.
        Assert.True(passing);
        load.AllowActivation = true;
        FrameLoop.RunFrame(0.02);
        Assert.Equal((1f, true, "Desert"), (load.Progress, load.IsDone, Scenes.Active.Name));
        Assert.True(core);
        Assert.False(passing);
        Assert.Equal([("Dune", true), ("Oasis", false)], Scenes.Active.Roots.Select(r => (r.Name, r.ActiveSelf)));

        SceneLoad second = Scenes.Load("City", SceneLoadMode.Additive);
        Assert.True(FrameLoop.RunUntil(() => second.IsDone, 5));
        Assert.Equal("Desert", Scenes.Active.Name);
        Assert.True(SceneObject.Find("Tower"));
        // The change of the active scene is told before the end of the load. City comes in beside
        // Desert, which stays active, so it causes one notice only.
        Assert.Equal(["Empty to Desert", "Desert Single", "City Additive"], notices);
        Assert.Empty(folder.Complaints);
    }

    /// <summary>A loading screen waits for the end, whatever the outcome.</summary>
    [Theory]
    [InlineData("Nowhere")]
    [InlineData("Lost")]
    public void A_load_that_finds_no_scene_ends_and_leaves_the_old_one(string location)
    {
        using ContentFolder folder = new(("scenes/Lost.xml", "<scene />"));
        // Lost is found while its file exists and loses it afterwards; Nowhere never had one. The
        // two loads thus fail in different ways.
        Assert.True(SceneSources.Exists("Lost"));
        File.Delete(Path.Combine(Assets.ContentFolder!, "scenes/Lost.xml"));
        Scene before = Scenes.Active;

        SceneLoad load = Scenes.Load(location);

        Assert.True(FrameLoop.RunUntil(() => load.IsDone, 5));
        // Progress reaches 1 also on failure; the missing Scene is what tells the outcome.
        Assert.Equal((1f, null, before), (load.Progress, load.Scene, Scenes.Active));
        Assert.NotEmpty(folder.Complaints);
    }
}
