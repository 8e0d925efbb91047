/*
 * Checks GameTask, which async methods await to go on in a later frame, and the routines that step
 * through an enumerator. No frame passes by itself: RunFrame and RunUntil move the loop on the
 * test's own thread, which therefore plays the main thread. OnOtherThread gives the contrast, and
 * what it sets off from there is seen only when the loop runs next. The steps write into _said,
 * which is compared after each frame.
 */
using System.Collections;

namespace Tovan.Engine.Tests.Tasks;

public class TaskTests
{
    private readonly List<string> _said = [];

    public TaskTests() => FrameLoop.Reset();

    [Fact]
    public void A_task_runs_at_once_to_its_first_real_wait()
    {
        async GameTask Drive()
        {
            // Waits of zero or less and finished tasks do not suspend, so "off" is said before
            // Drive returns to its caller.
            await GameTask.Delay(0);
            await GameTask.Delay(-3);
            await GameTask.Completed;
            _said.Add("off");
            // Shorter than a frame, but still a real wait: it ends in the next frame and not in
            // this call.
            await GameTask.Delay(0.001);
            _said.Add("there");
        }

        GameTask drive = Drive();
        Assert.Equal(["off"], _said);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(["off", "there"], _said);
        Assert.True(drive.IsDone);
    }

    [Fact]
    public void A_token_ends_the_wait_quietly_from_any_thread_while_the_inner_task_runs_on()
    {
        using CancellationTokenSource token = new();
        int thread = 0;
        async GameTask Work()
        {
            // The three RunFrame calls below are just enough for this, one of them after the wait
            // was cancelled.
            await GameTask.Frames(3);
            _said.Add("worked");
        }

        async GameTask Wait()
        {
            try
            {
                await Work().Until(token.Token);
            }
            finally
            {
                thread = Environment.CurrentManagedThreadId;
            }
        }

        GameTask wait = Wait();
        FrameLoop.RunFrame(0);
        OnOtherThread(token.Cancel);
        // The cancelled wait has not gone on yet. Its finally block runs in the next frame, on
        // this thread and not on the one that cancelled.
        Assert.Equal(0, thread);
        FrameLoop.RunFrame(0);
        Assert.Equal((true, false, Environment.CurrentManagedThreadId), (wait.IsCancelled, wait.IsFailed, thread));
        FrameLoop.RunFrame(0);
        Assert.Equal(["worked"], _said);
    }

    /// <summary>Nobody waits any more, so nobody else can tell of it.</summary>
    [Fact]
    public void An_error_after_a_cancelled_wait_is_logged()
    {
        using ContentFolder log = new();
        using CancellationTokenSource token = new();
        async GameTask Work()
        {
            await GameTask.NextFrame();
            throw new InvalidOperationException("engine trouble");
        }

        GameTask wait = Work().Until(token.Token);
        token.Cancel();
        // Cancelled from the loop's own thread, the wait ends at once without a frame.
        Assert.True(wait.IsCancelled);
        FrameLoop.RunFrame(0);
        Assert.Contains("engine trouble", Assert.Single(log.Complaints));
    }

    [Fact]
    public void Work_on_other_threads_comes_back_to_the_main_loop()
    {
        GameTaskSource<int> source = new();
        int[] threads = new int[2];
        async GameTask Load()
        {
            threads[0] = await GameTask.InBackground(() => Environment.CurrentManagedThreadId);
            threads[1] = Environment.CurrentManagedThreadId;
            // After an ordinary .NET task too, the method must come back to the loop's thread.
            await Task.Delay(1);
            OnOtherThread(() => source.SetResult(5));
            // OnOtherThread has already joined its thread, so the result is set, yet the task
            // counts as done only once the loop takes it up.
            Assert.False(source.Task.IsDone);
        }

        GameTask load = Load();
        Assert.True(FrameLoop.RunUntil(() => load.IsDone && source.Task.IsDone));
        // A failed check inside Load ends up in its task, so it must be looked for here.
        Assert.Null(load.Error);
        Assert.NotEqual(threads[0], threads[1]);
        Assert.Equal(Environment.CurrentManagedThreadId, threads[1]);
    }

    /// <summary>However quick the work is: callers set up what its end needs after they have started it.</summary>
    [Fact]
    public void Background_work_never_ends_inside_the_call_that_started_it()
    {
        // Work that ends too early would do so only by chance of timing, hence the many rounds.
        for (int i = 0; i < 20_000; i++)
        {
            Assert.False(GameTask.InBackground(static () => 1).IsDone);
        }
    }

    [Fact]
    public void Several_tasks_can_be_waited_for_together()
    {
        // Results keep the order of the arguments: 8 is ready a frame before 7 but comes second.
        // WhenAny gives the index of the first to finish, here 1.
        GameTask<int[]> all = GameTask.WhenAll(After(2, 7), After(1, 8));
        GameTask<int> first = GameTask.WhenAny(After(2, 0), After(1, 0));
        FrameLoop.RunFrame(0);
        Assert.Equal((false, 1), (all.IsDone, first.Result));
        FrameLoop.RunFrame(0);
        Assert.Equal([7, 8], all.Result);

        static async GameTask<int> After(int frames, int result)
        {
            await GameTask.Frames(frames);
            return result;
        }
    }

    private sealed class Driver : Component;

    private IEnumerator Drive()
    {
        try
        {
            _said.Add("one");
            yield return null;
            _said.Add("two");
            // Waits for a step, not a frame: RunFrame(0) passes without one, and RunFrame(0.02)
            // brings it.
            yield return GameTask.NextStep();
            _said.Add("three");
            // The outer routine goes on in the same frame in which Inner ends, so "four" and
            // "five" are told together.
            yield return Inner();
            _said.Add("five");
            yield return null;
            _said.Add("never");
        }
        finally
        {
            _said.Add("end");
        }

        IEnumerator Inner()
        {
            yield return null;
            _said.Add("four");
        }
    }

    [Fact]
    public void A_routine_steps_through_frames_and_dies_with_its_objects_activity()
    {
        Driver driver = new SceneObject("car").AddComponent<Driver>();
        driver.StartRoutine(Drive());
        Assert.Equal("one", Told());
        FrameLoop.RunFrame(0);
        Assert.Equal("two", Told());
        FrameLoop.RunFrame(0);
        Assert.Equal("", Told());
        FrameLoop.RunFrame(0.02);
        Assert.Equal("three", Told());
        // Disabling the component does not stop its routine; only deactivating the object does.
        driver.Enabled = false;
        FrameLoop.RunFrame(0);
        Assert.Equal("four, five", Told());

        driver.SceneObject.SetActive(false);
        // Being active again does not revive the routine. Its finally block has run, and "never"
        // stays unsaid.
        driver.SceneObject.SetActive(true);
        FrameLoop.RunFrame(0.02);
        Assert.Equal("end", Told());
    }

    /// <summary>Their lengths come from server times, so all of them may be over at once.</summary>
    [Fact]
    public void A_routine_that_only_waits_for_what_is_over_takes_a_frame_each_time()
    {
        int rounds = 0;
        IEnumerator CountDown()
        {
            while (true)
            {
                rounds++;
                yield return GameTask.Delay(-1);
            }
        }

        Routine.Run(CountDown());
        FrameLoop.RunFrame(0);
        FrameLoop.RunFrame(0);
        // One round at the start and one in each of the two frames. If a finished wait let the
        // routine go on at once, the loop would never end.
        Assert.Equal(3, rounds);
    }

    private static void OnOtherThread(Action action)
    {
        Thread thread = new(() => action());
        thread.Start();
        // Waits for the end, so the action is complete when the caller goes on.
        thread.Join();
    }

    private string Told()
    {
        string told = string.Join(", ", _said);
        // Emptied after reading, so the next check sees only what was said since.
        _said.Clear();
        return told;
    }
}
