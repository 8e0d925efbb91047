/*
 * Follows modules through the life of a Core: registered, initialised, started and shut again.
 * Stub modules write each step to _story, and the tests compare it with the order expected.
 * RunAsync only begins a run, so a test that needs its end drives FrameLoop until the task is done
 * or IsRunning is true. Close shuts the modules in reverse and forgets them, so a further run
 * needs them registered again. Most of the tests use the Core singleton.
 */
using Tovan.Core.Single;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class ModuleLifeTests : FreshWorld
{
    private readonly List<string> _story = [];
    private readonly Core _core = Singleton<Core>.Inst;

    [Fact]
    public void Twenty_one_modules_run_close_and_run_again_in_the_order_the_game_relies_on()
    {
        // Modules 1 and 2 lead because of their ModuleOrder of 0 and 1. The other nineteen have no
        // such attribute and do not come in the order of registration: 19 down to 3, then 20 and
        // 21. Another way of sorting the modules, or another number of them, can break this list.
        int[] expected = [1, 2, 19, 18, 17, 16, 15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 20, 21];
        for (int run = 0; run < 3; run++)
        {
            _story.Clear();
            RegisterAll();
            GameTask task = _core.RunAsync();
            // Asking again during a run gives the same task instead of a second run.
            Assert.Same(task, _core.RunAsync());
            Assert.False(_core.IsRunning);
            Assert.True(FrameLoop.RunUntil(() => task.IsDone));
            Assert.True(_core.IsRunning);

            string[] steps = ["init", "inited", "start", "started"];
            // A step ends for all modules before the next begins: twenty-one times init, then
            // twenty-one times inited, and so on.
            Assert.Equal(steps.SelectMany(step => expected.Select(n => $"{step} {n}")), _story);

            _story.Clear();
            // On a core that already runs this calls no module again.
            _core.RunAsync();
            Assert.Empty(_story);

            _core.Close();
            Assert.Equal(expected.Reverse().Select(n => $"shut {n}"), _story);
            Assert.Null(_core.GetModule<ISlot<Slots.S3>>());
        }
    }

    [Fact]
    public void Frames_steps_and_notices_reach_their_target_once_however_often_the_core_ran()
    {
        for (int run = 0; run < 3; run++)
        {
            _core.RunAsync();
            List<string> heard = [];
            Core.TimeMachine.RegisterUpdate(_ => heard.Add("frame"));
            Core.TimeMachine.RegisterFixedUpdate(_ => heard.Add("step"));
            Core.TimeMachine.RegisterLateUpdate(_ => heard.Add("late"));
            Core.TimeMachine.RegisterOmegaLateUpdate(ticks => heard.Add(ticks >= 0 ? "end" : "negative"));
            Core.Event.AddListener(CoreEvent.ApplicationPause, paused => heard.Add($"pause {paused}"));
            Core.Event.AddListener(CoreEvent.ApplicationFocusChanged, focused => heard.Add($"focus {focused}"));
            FrameLoop.RunFrame(0.02);
            App.SetPaused(true);
            App.SetPaused(false);
            // Goes through all components found, so one left over from an earlier run would add a
            // second "focus False".
            foreach (ApplicationEvent notices in SceneObject.FindComponents<ApplicationEvent>())
            {
                notices.OnAppFocus?.Invoke(false);
            }

            Assert.Equal(["step", "frame", "late", "end", "pause True", "pause False", "focus False"], heard);
            _core.Close();
            heard.Clear();
            // Frames after the close must not reach the callbacks registered before it.
            FrameLoop.RunFrame(0.02);
            Assert.Empty(heard);
        }

        // After a close the next dispatcher gets the frames, without a run.
        int frames = 0;
        Core.TimeMachine.RegisterUpdate(_ => frames++);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(1, frames);
    }

    [Fact]
    public void Quitting_is_told_before_everything_closes_and_saves_what_was_stored()
    {
        _core.RegisterModule(new Stub<Slots.S1>(1, _story));
        _core.RunAsync();
        _story.Clear();
        Core.LocalSave.SetInt("quit test", 5);
        // The listener throws on purpose. "shut 1" must still follow, and since nothing here
        // catches the exception, it must not come out of OnAppQuit either.
        Core.Event.AddListener(CoreEvent.ApplicationQuit, () =>
        {
            _story.Add("quit");
            throw new InvalidOperationException("A listener must not keep the modules open.");
        });
        _core.RootGameObject!.GetComponent<ApplicationEvent>()!.OnAppQuit!();
        Assert.Equal(["quit", "shut 1"], _story);
        // Nothing in the test saves by hand, so finding the key in the file shows that quitting
        // wrote it.
        Assert.Contains("quit test", File.ReadAllText(Path.Combine(DataFolder.Path, "preferences.json")));
        // Clears the key away, as the file would otherwise keep it.
        Core.LocalSave.DeleteKey("quit test");
    }

    [Fact]
    public void A_taken_interface_is_refused_and_one_module_may_serve_two()
    {
        Stub<Slots.S1> first = new(1, _story);
        // The module now serves ISlot, through its OnRegister, and IModule. It must still go
        // through each step once, not once per interface.
        _core.RegisterModule(first).RegisterInterface<IModule, Stub<Slots.S1>>(first);
        // The second stub has the same type argument and so asks for the same ISlot. It is
        // refused, and the first stays in place.
        TvException error = Assert.Throws<TvException>(() => _core.RegisterModule(new Stub<Slots.S1>(2, _story)));
        Assert.Equal(ErrorCode.ErrorModuleSameInterfaceExists, error.ErrorCode);
        Assert.Equal($"Module {typeof(ISlot<Slots.S1>).FullName} already exists!", error.Message);
        Assert.Equal("Tovan.Core", error.Module);
        Assert.Same(first, _core.GetModule<ISlot<Slots.S1>>());
        Assert.Same(first, _core.GetModule<IModule>());
        _core.RunAsync();
        FrameLoop.RunUntil(() => _core.IsRunning);
        Assert.Equal(["init 1", "inited 1", "start 1", "started 1"], _story);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_failed_module_ends_the_run_unless_somebody_asked_to_be_told(bool atInit)
    {
        using LogLines log = new();
        int reportsBefore = CrashReports.Count;
        _core.RegisterModule(new Stub<Slots.S1>(1, _story) { FailsAtInit = atInit, FailsAtStart = !atInit });
        _core.RegisterModule(new Stub<Slots.S2>(2, _story));
        // No exception callback is set on this core, so the module's error ends the run and
        // becomes the error of the task.
        GameTask run = _core.RunAsync();
        FrameLoop.RunUntil(() => run.IsDone);
        Assert.IsType<TvException>(run.Error);
        Assert.False(_core.IsRunning);
        Assert.Contains($"[Tovan.Core] Exception when {(atInit ? "init" : "start")} module \"1\"", log.Errors[0]);
        Assert.Equal(reportsBefore + 1, CrashReports.Count);
        // When module 1 fails at init, module 2 has been called for init all the same. Starting
        // stops at the first failure, so there is no "start 2".
        Assert.Equal(atInit ? ["init 1", "init 2"] : ["init 1", "init 2", "inited 1", "inited 2", "start 1"], _story);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_hears_of_a_failed_module_may_close_the_core_and_no_module_is_called_after_that(bool atInit)
    {
        // Its callbacks stay for good, so the core of the other tests is no place for them.
        OwnCore core = new();
        core.RegisterModule(new Stub<Slots.S1>(1, _story) { FailsAtInit = atInit, FailsAtStart = !atInit });
        core.RegisterModule(new Stub<Slots.S2>(2, _story));
        core.OnModulesInitException((_, _) => core.Close()).OnModulesStartException((_, _) => core.Close());
        GameTask run = core.RunAsync();
        Assert.True(FrameLoop.RunUntil(() => run.IsDone));
        // The two shuts are the last entries, so neither module was called after the callback
        // closed the core.
        Assert.Equal(["shut 2", "shut 1"], _story[^2..]);
    }

    [Fact]
    public void A_module_that_fails_to_shut_keeps_neither_the_others_open_nor_the_next_start_away()
    {
        using LogLines log = new();
        _core.RegisterModule(new Stub<Slots.S1>(1, _story));
        _core.RegisterModule(new Stub<Slots.S2>(2, _story) { FailsToShut = true });
        // Module 2 is shut first and throws. Module 1 must still be shut, the exception is logged
        // once, and the slot S2 is free again for the stub registered next.
        _core.Close();
        Assert.Equal(["shut 2", "shut 1"], _story);
        Assert.Single(log.Of(LogLevel.Exception));
        _core.RegisterModule(new Stub<Slots.S2>(3, _story));
        _core.RunAsync();
        Assert.True(FrameLoop.RunUntil(() => _core.IsRunning));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_last_step_of_a_start_may_close_the_core_and_even_start_it_anew(bool startsAnew)
    {
        _core.RegisterModule(new Stub<Slots.S1>(1, _story)
        {
            AtTheEnd = () =>
            {
                // Called from module 1's AfterStart, with module 2 still waiting for its own. The
                // story must end with "started 1", "shut 2", "shut 1", without a "started 2".
                _core.Close();
                if (startsAnew)
                {
                    // Close has dropped the modules, so this run has none and adds nothing to the
                    // story.
                    _core.RunAsync();
                }
            },
        });
        _core.RegisterModule(new Stub<Slots.S2>(2, _story));
        GameTask run = _core.RunAsync();
        Assert.True(FrameLoop.RunUntil(() => run.IsDone));
        // The first run finishes after the close and must not change the state: IsRunning stays
        // false after a mere close and true after a new start.
        Assert.Equal(startsAnew, _core.IsRunning);
        Assert.Equal(["started 1", "shut 2", "shut 1"], _story[^3..]);
    }

    [Fact]
    public void Loading_a_scene_is_told_with_the_scene_and_how_it_came()
    {
        _core.RunAsync();
        List<string> heard = [];
        Core.Event.AddListener(CoreEvent.OnSceneLoaded, (scene, mode) => heard.Add($"{scene.Name} {mode}"));
        SceneSources.Register("Yard", static () => { });
        // The scene is registered as "Yard" but loaded by a path; the listener gets the bare name.
        SceneLoad load = Scenes.Load("test/Yard");
        FrameLoop.RunUntil(() => load.IsDone);
        Assert.Equal(["Yard Single"], heard);
    }

    private void RegisterAll()
    {
        int number = 0;
        // GetNestedTypes returns public types only, so the structs in Slots have to be public. The
        // number comes from counting here, not from the name of the struct.
        foreach (Type slot in typeof(Slots).GetNestedTypes())
        {
            number++;
            Type stub = number switch { 1 => typeof(FirstStub<>), 2 => typeof(SecondStub<>), _ => typeof(Stub<>) };
            // The two arguments go to the primary constructor, whose order they must match.
            _core.RegisterModule((IModule)Activator.CreateInstance(stub.MakeGenericType(slot), number, _story)!);
        }

        Assert.Equal(21, number);
    }

    /// <summary>
    /// Gives a test a Core apart from the singleton.
    /// </summary>
    private sealed class OwnCore : Core;

    /// <summary>The interface of one stand-in module.</summary>
    private interface ISlot<T>;

    /// <summary>
    /// The structs serve only as type arguments: each makes ISlot&lt;T&gt; a different interface,
    /// so the stubs do not clash when registered.
    /// </summary>
    private static class Slots
    {
        public struct S1;
        public struct S2;
        public struct S3;
        public struct S4;
        public struct S5;
        public struct S6;
        public struct S7;
        public struct S8;
        public struct S9;
        public struct S10;
        public struct S11;
        public struct S12;
        public struct S13;
        public struct S14;
        public struct S15;
        public struct S16;
        public struct S17;
        public struct S18;
        public struct S19;
        public struct S20;
        public struct S21;
    }

    private class Stub<T>(int number, List<string> story) : BaseModule, ISlot<T>
    {
        public bool FailsAtInit { get; init; }

        public bool FailsAtStart { get; init; }

        public bool FailsToShut { get; init; }

        public Action? AtTheEnd { get; init; }

        public override string GetModuleName() => number.ToString();

        public override void OnRegister(ICore core) => core.RegisterInterface<ISlot<T>, Stub<T>>(this);

        /// <summary>
        /// Writes its line first and then waits a frame, so a run always spans frames. A failure is
        /// returned as a value, not thrown, and null means success.
        /// </summary>
        public override async GameTask<TvException?> Initialize(ICore core)
        {
            story.Add($"init {number}");
            await GameTask.NextFrame();
            return FailsAtInit ? new TvException("no", 7) : null;
        }

        public override void AfterInitialize(ICore core) => story.Add($"inited {number}");

        public override async GameTask<TvException?> Start(ICore core)
        {
            story.Add($"start {number}");
            await GameTask.NextFrame();
            return FailsAtStart ? new TvException("no", 7) : null;
        }

        public override void AfterStart(ICore core)
        {
            // Written before AtTheEnd, so a close from there comes after this line in the story.
            story.Add($"started {number}");
            AtTheEnd?.Invoke();
        }

        public override void Shut(ICore core)
        {
            // Written before the throw, so a failing shut still shows in the story.
            story.Add($"shut {number}");
            if (FailsToShut)
            {
                throw new InvalidOperationException();
            }
        }
    }

    [ModuleOrder(0)]
    private sealed class FirstStub<T>(int number, List<string> story) : Stub<T>(number, story);

    [ModuleOrder(1)]
    private sealed class SecondStub<T>(int number, List<string> story) : Stub<T>(number, story);
}
