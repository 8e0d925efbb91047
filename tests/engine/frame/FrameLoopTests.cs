namespace Tovan.Engine.Tests.Frames;

public class FrameLoopTests
{
    public FrameLoopTests()
    {
        FrameLoop.Reset();
        Recorder.Said.Clear();
    }

    [Fact]
    public void Waits_end_in_their_place_of_the_frame()
    {
        new SceneObject("car").AddComponent<Recorder>();
        FrameLoop.RunFrame(0);
        (string Name, Func<GameTask> Wait)[] waits =
        [
            ("next step", () => GameTask.NextStep()),
            ("end of step", () => GameTask.EndOfStep()),
            ("next frame", () => GameTask.NextFrame()),
            ("two frames", () => GameTask.Frames(2)),
            ("0.03 s", () => GameTask.Delay(0.03)),
            ("after late", () => GameTask.AfterLateFrame()),
            ("after drawing", () => GameTask.AfterDrawing()),
        ];
        foreach ((string name, Func<GameTask> wait) in waits)
        {
            Say(name, wait).Forget();
        }

        Recorder.Told();
        FrameLoop.RunFrame(0.02);
        Assert.Equal("next step, car step, end of step, car frame, next frame, car late, after late, after drawing", Recorder.Told());
        FrameLoop.RunFrame(0.02);
        Assert.Equal("car step, car frame, two frames, 0.03 s, car late", Recorder.Told());

        static async GameTask Say(string name, Func<GameTask> wait)
        {
            await wait();
            Recorder.Said.Add(name);
        }
    }

    [CallbackOrder(Frame = -5)]
    private sealed class Early : Recorder;

    [Fact]
    public void Callbacks_follow_the_order_of_their_class_then_their_creation()
    {
        new SceneObject("a").AddComponent<Recorder>();
        new SceneObject("b").AddComponent<Recorder>();
        new SceneObject("c").AddComponent<Early>();
        FrameLoop.RunFrame(0);
        Assert.EndsWith("c frame, a frame, b frame, a late, b late, c late", Recorder.Told());
    }

    [Fact]
    public void The_frame_goes_on_after_any_fault_and_tells_each_once()
    {
        List<string> errors = [];
        void Listen(LogLevel level, string text, string? stack) => errors.Add($"{text} {stack is not null}");
        static void Fail(LogLevel level, string text, string? stack) => throw new InvalidOperationException("the log itself");
        Log.Written += Fail;
        Log.Written += Listen;
        Action hook = () => throw new InvalidOperationException("hook");
        FrameLoop.AddHook(FramePhase.Layout, hook);
        Recorder car = new SceneObject("car").AddComponent<Recorder>();
        foreach (string callback in (string[])["started", "step", "frame", "late", "disabled", "destroyed"])
        {
            car.Do[callback] = () => throw new InvalidOperationException(callback);
        }

        car.DestroyToken.Register(static () => throw new InvalidOperationException("token"));
        MainLoop.Post(() => throw new InvalidOperationException("posted"));
        FailingTask().Forget();
        Routine.Run(FailingRoutine());

        FrameLoop.RunFrame(0.02);
        EngineObject.Destroy(car);
        FrameLoop.RunFrame(0);
        FrameLoop.RemoveHook(FramePhase.Layout, hook);
        Log.Written -= Fail;
        Log.Written -= Listen;

        // "One" or more: what listens to a token fails in a bundle.
        string[] expected = ["started", "step", "posted", "frame", "routine", "late", "hook", "task", "frame", "late", "disabled", "destroyed", "One", "hook"];
        Assert.Equal(expected, errors.Select(static e => e.Split(": ")[1].Split(' ')[0]));
        Assert.All(errors, static e => Assert.EndsWith(" True", e));
        Assert.False(car);
    }

    private static async GameTask FailingTask()
    {
        await GameTask.NextFrame();
        throw new InvalidOperationException("task");
    }

    private static System.Collections.IEnumerator FailingRoutine()
    {
        yield return null;
        throw new InvalidOperationException("routine");
    }

    [Fact]
    public void Hooks_that_several_threads_add_at_once_all_run()
    {
        const int hooks = 200;
        int runs = 0;
        Action hook = () => runs++;
        Parallel.For(0, hooks, _ => FrameLoop.AddHook(FramePhase.Layout, hook));
        FrameLoop.RunFrame(0);
        Assert.Equal(hooks, runs);

        Parallel.For(0, hooks, _ => FrameLoop.RemoveHook(FramePhase.Layout, hook));
        FrameLoop.RunFrame(0);
        Assert.Equal(hooks, runs);
    }

    [Fact]
    public void Three_clocks_run_side_by_side()
    {
        new SceneObject("car").AddComponent<Recorder>();
        for (int i = 0; i < 50; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal(50, Recorder.Said.Count(static s => s == "car step"));
        Assert.Equal(1, Clock.Time, 4);

        Clock.TimeScale = 0;
        GameTask scaled = GameTask.Delay(0.1);
        GameTask real = GameTask.DelayReal(0.1);
        Recorder.Told();
        FrameLoop.RunFrame(3);
        Assert.Equal("car frame, car late", Recorder.Told());
        Assert.Equal((0f, 3f, false, true), (Clock.DeltaTime, Clock.UnscaledDeltaTime, scaled.IsDone, real.IsDone));

        // A long hitch slows the game down instead of piling up steps.
        Clock.TimeScale = 1;
        FrameLoop.RunFrame(10);
        Assert.InRange(Recorder.Said.Count(static s => s == "car step"), 10, 13);

        // No setting brings the clocks to a stand or a frame to hang.
        foreach (float value in (float[])[float.NaN, float.PositiveInfinity, -1, 0])
        {
            Clock.FixedStep = value;
            Clock.TimeScale = value;
            FrameLoop.RunFrame(0.001);
        }

        Clock.TimeScale = 1;
        Assert.Equal(0.02f, Clock.FixedStep);
        Assert.InRange(Clock.Time, 1, 2);
    }
}
