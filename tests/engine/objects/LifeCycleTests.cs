/*
 * Pins down the order in which components are told of their life, from created to destroyed and
 * quit. Recorder components write each callback to the static list Said, and an action put into Do
 * runs inside the callback of that name, so a test can change the tree from there. Told gives the
 * lines since it was last asked, which is why some tests call it only to drop what came before.
 */
namespace Tovan.Engine.Tests.Objects;

public class LifeCycleTests
{
    public LifeCycleTests()
    {
        FrameLoop.Reset();
        // Cleared after the reset, because ending the old world makes its recorders speak once
        // more.
        Recorder.Said.Clear();
    }

    private static (Recorder Parent, Recorder Child) Family(bool active = true)
    {
        SceneObject parent = new("mum");
        // Built while switched off, so that no callback comes before the whole tree stands.
        // SetActive below then sets them off in one go.
        parent.SetActive(false);
        Recorder first = parent.AddComponent<Recorder>();
        Recorder second = parent.AddChild("kid").AddComponent<Recorder>();
        Assert.Equal("", Recorder.Told());
        parent.SetActive(active);
        return (first, second);
    }

    [Fact]
    public void A_tree_lives_and_dies_in_order_parents_first()
    {
        Recorder mum = Family().Parent;
        Assert.Equal("mum created, kid created, mum enabled, kid enabled", Recorder.Told());

        FrameLoop.RunFrame(0.02);
        Assert.Equal("mum started, kid started, mum step, kid step, mum frame, kid frame, mum late, kid late", Recorder.Told());

        mum.SceneObject.SetActive(true);
        Assert.Equal("", Recorder.Told());
        EngineObject.Destroy(mum.SceneObject);
        // Destroy waits for the end of the frame, so mum still counts as alive and gets one more
        // frame before the goodbyes. That frame has no length and so no physics step.
        Assert.True(mum);
        FrameLoop.RunFrame(0);
        Assert.Equal("mum frame, kid frame, mum late, kid late, mum disabled, kid disabled, mum destroyed, kid destroyed", Recorder.Told());
        Assert.False(mum);
    }

    [Fact]
    public void A_component_alone_is_created_at_once_and_disabled_before_it_is_destroyed()
    {
        SceneObject car = new("car");
        Recorder first = car.AddComponent<Recorder>();
        Assert.Equal("car created, car enabled", Recorder.Told());

        EngineObject.DestroyNow(first);
        Recorder second = car.GetOrAddComponent<Recorder>();

        Assert.Equal("car disabled, car destroyed, car created, car enabled", Recorder.Told());
        Assert.NotSame(first, second);
        Assert.True(first.Equals(first));
        // The operator treats a destroyed object as null, while Equals above still knows it as
        // itself.
        Assert.True(first == null);
    }

    [Fact]
    public void A_component_switched_off_and_on_again_starts_once_and_gets_frames_only_while_on()
    {
        Recorder car = new SceneObject("car").AddComponent<Recorder>();
        // Switched off before its first frame, so started waits for the first frame in which the
        // car is on. The second switch does not bring it again.
        car.Enabled = false;
        FrameLoop.RunFrame(0);
        Assert.Equal("car created, car enabled, car disabled", Recorder.Told());
        car.Enabled = true;
        FrameLoop.RunFrame(0);
        car.Enabled = false;
        car.Enabled = true;
        FrameLoop.RunFrame(0);
        Assert.Equal("car enabled, car started, car frame, car late, car disabled, car enabled, car frame, car late", Recorder.Told());
    }

    /// <summary>Game code changes the tree from inside every callback.</summary>
    [Theory]
    [InlineData("created", "mum created, kid created, mum enabled")] // the kid is switched off before it is enabled
    [InlineData("enabled", "mum created, kid created, mum enabled")]
    [InlineData("frame", "mum created, kid created, mum enabled, kid enabled, mum started, kid started, mum frame, kid disabled, mum late")]
    public void A_callback_may_switch_off_what_comes_after_it(string callback, string told)
    {
        (Recorder mum, Recorder kid) = Family(active: false);
        mum.Do[callback] = () => kid.SceneObject.SetActive(false);
        if (callback == "created")
        {
            // Here the kid goes off before its own turn to be created, so it is told nothing at
            // all, and this text replaces the one from the attribute.
            told = "mum created, mum enabled";
        }

        mum.SceneObject.SetActive(true);
        FrameLoop.RunFrame(0);

        Assert.StartsWith(told, Recorder.Told());
        Assert.False(kid.IsActiveAndEnabled);
    }

    [Fact]
    public void A_callback_may_destroy_itself_and_its_neighbours_or_save_a_child()
    {
        (Recorder mum, Recorder kid) = Family();
        Recorder aunt = new SceneObject("aunt").AddComponent<Recorder>();
        FrameLoop.RunFrame(0);
        // mum hears that she is disabled before her children are destroyed, so a kid moved out at
        // that moment survives.
        mum.Do["disabled"] = () => kid.Transform.SetParent(null);
        mum.Do["frame"] = () =>
        {
            EngineObject.DestroyNow(aunt);
            EngineObject.DestroyNow(mum.SceneObject);
        };

        FrameLoop.RunFrame(0);

        Assert.False(mum || aunt);
        Assert.True(kid.SceneObject.ActiveInHierarchy);
        Recorder.Told();
        FrameLoop.RunFrame(0);
        Assert.Equal("kid frame, kid late", Recorder.Told());
    }

    [Theory]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void What_is_destroyed_again_from_its_last_callbacks_gets_each_of_them_once(string callback)
    {
        Recorder car = new SceneObject("car").AddComponent<Recorder>();
        Recorder.Told();
        car.Do[callback] = () =>
        {
            // Asks again for the dying component, and for its whole object, from inside the first
            // call. Neither may start the callbacks anew.
            EngineObject.DestroyNow(car);
            EngineObject.DestroyNow(car.SceneObject);
        };
        EngineObject.DestroyNow(car);
        Assert.Equal("car disabled, car destroyed", Recorder.Told());
    }

    [Fact]
    public void Dying_children_keep_their_place_until_the_frame_ends()
    {
        SceneObject list = new("list");
        SceneObject[] rows = [list.AddChild("a"), list.AddChild("b"), list.AddChild("c")];

        EngineObject.Destroy(rows[0]);
        EngineObject.Destroy(rows[1], delaySeconds: 0.05f);

        // Only a counts as dying. b has a delay to wait for and is still among the living, with c.
        Assert.Equal((3, 2, "a"), (list.Transform.ChildCount, list.Transform.LivingChildCount, list.Transform.GetChild(0).Name));
        // The delay runs on scaled time: a frame of one second at scale 0 takes a away at its end,
        // but brings b no nearer to its 0.05 seconds.
        Clock.TimeScale = 0;
        FrameLoop.RunFrame(1);
        Assert.Equal((2, "b"), (list.Transform.ChildCount, list.Transform.GetChild(0).Name));
        Clock.TimeScale = 1;
        FrameLoop.RunFrame(0.06);
        Assert.Equal("c", Assert.Single(list.Transform.CopyChildren()).Name);
    }

    [Fact]
    public void Quitting_is_told_while_everything_still_stands()
    {
        (Recorder mum, Recorder kid) = Family();
        Recorder.Told();
        mum.Do["quit"] = () => Recorder.Said.Add(kid ? "kid is there" : "kid is gone");
        // This only tells. The reset after it does the destroying, so the kid is still there in
        // mum's callback.
        FrameLoop.TellQuit();
        FrameLoop.Reset();
        Assert.Equal("mum quit, kid is there, kid quit, mum disabled, kid disabled, mum destroyed, kid destroyed", Recorder.Told());
    }

    [Fact]
    public void Nothing_of_the_old_world_is_left_whatever_its_end_creates()
    {
        Recorder car = new SceneObject("car").AddComponent<Recorder>();
        EngineObject.KeepAcrossScenes(car);
        // The new object is born during the reset and marked to outlive scenes, so clearing the
        // kept objects only before the callbacks would leave it behind.
        car.Do["destroyed"] = static () => EngineObject.KeepAcrossScenes(new SceneObject("late"));
        FrameLoop.Reset();
        Assert.Null(SceneObject.Find("late"));
    }
}
