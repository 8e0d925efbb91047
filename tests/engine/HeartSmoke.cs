/*
 * Pins down the order of component callbacks over the life of a parent and child, together with
 * the points at which awaited tasks go on. A probe on each object writes its callbacks to one
 * static list, the task adds its own marks, and the whole list is compared at the end.
 */
namespace Tovan.Engine.Tests;

public class HeartSmoke
{
    private sealed class Probe : Component
    {
        public static List<string> Said = [];
        protected override void OnCreated() => Said.Add(Name + " created");
        protected override void OnEnabled() => Said.Add(Name + " enabled");
        protected override void OnStarted() => Said.Add(Name + " started");
        protected override void OnPhysicsStep() => Said.Add(Name + " step");
        protected override void OnFrame() => Said.Add(Name + " frame");
        protected override void OnLateFrame() => Said.Add(Name + " late");
        protected override void OnDisabled() => Said.Add(Name + " disabled");
        protected override void OnDestroyed() => Said.Add(Name + " destroyed");
    }

    [Fact]
    public void A_cloned_tree_lives_and_dies_in_order()
    {
        FrameLoop.Reset();
        SceneObject a = new("a");
        // The tree is built inactive, so nothing is called until SetActive(true); then both are
        // created before either is enabled.
        a.SetActive(false);
        a.AddComponent<Probe>();
        SceneObject b = new("b");
        b.Transform.SetParent(a.Transform);
        b.AddComponent<Probe>();
        a.SetActive(true);
        FrameLoop.RunFrame(0.02);
        // Destruction waits for the end of the next frame: both objects still get their step,
        // frame and late calls first.
        EngineObject.Destroy(a);
        // "t0" is said at once, "t1" in the next frame between the frame and late calls, and "t2"
        // after the delay of 0.05, for which the five further frames give 0.1.
        async GameTask T() { Probe.Said.Add("t0"); await GameTask.NextFrame(); Probe.Said.Add("t1"); await GameTask.Delay(0.05); Probe.Said.Add("t2"); }
        T().Forget();
        FrameLoop.RunFrame(0.02);
        // The child goes with its parent, and a destroyed object compares equal to null although
        // the variable still refers to it.
        Assert.True(b == null);
        for (int i = 0; i < 5; i++) FrameLoop.RunFrame(0.02);
        Assert.Equal("a created,b created,a enabled,b enabled,a started,b started,a step,b step,a frame,b frame,a late,b late,t0,a step,b step,a frame,b frame,t1,a late,b late,a disabled,b disabled,a destroyed,b destroyed,t2", string.Join(",", Probe.Said));
    }
}
