using System.Collections;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Runs small tasks on the main thread at the right frame: every frame, the next one, after a while, again and again, or when another thread asks for it.</summary>
public sealed class SchedulerMgr : MonoSingleton<SchedulerMgr>
{
    private static readonly LinkedList<Action> frameTasks = [];
    private static readonly List<Action> executing = [];
    private static readonly List<Action> postTasks = [];
    private static readonly List<Action> nextFrameTasks = [];
    private static readonly List<DelayTime> delayTasks = [];
    private static readonly List<DelayTime> delayTasksWithScale = [];
    private static readonly ObjectPool<DelayTime> DelayTimePool = new(null, null);
    private static readonly List<IntervalTime> intervalTasks = [];
    private static double now;

    /// <summary>Every frame until <see cref="RemoveFrameListener"/> gets the node, or until it fails.</summary>
    public static LinkedListNode<Action> AddFrameListener(Action action)
    {
        CreateInstance();
        return frameTasks.AddLast(action);
    }

    public static void RemoveFrameListener(LinkedListNode<Action>? node)
    {
        if (ReferenceEquals(node?.List, frameTasks))
        {
            frameTasks.Remove(node!);
        }
    }

    /// <summary>From any thread. It waits until somebody on the main thread has used the scheduler.</summary>
    public static void PostTask(Action task)
    {
        lock (postTasks)
        {
            postTasks.Add(task);
        }
    }

    /// <summary>In the next pass.</summary>
    public static void Delay(Action task)
    {
        CreateInstance();
        nextFrameTasks.Add(task);
    }

    /// <param name="task">Runs once.</param>
    /// <param name="time">Seconds of real time.</param>
    public static void Delay(Action task, float time) => Add(delayTasks, task, Clock.RealTime + time);

    /// <param name="task">Runs once.</param>
    /// <param name="time">Seconds of game time.</param>
    public static void DelayWithScale(Action task, float time) => Add(delayTasksWithScale, task, time);

    /// <summary>Runs again and again; the number returned stops it.</summary>
    public static int Loop(Action task, float interval)
    {
        CreateInstance();
        int id = task.GetHashCode();
        intervalTasks.Add(new IntervalTime { Id = id, LeftTime = interval, Interval = interval, Task = task });
        return id;
    }

    public static void StopLoop(int id)
    {
        int at = intervalTasks.FindIndex(t => t.Id == id);
        if (at >= 0)
        {
            intervalTasks.RemoveAt(at);
        }
    }

    public static Routine RunCoroutine(IEnumerator routine) => Inst.StartRoutine(routine);

    public static void KillCoroutine(Routine? handle) => Inst.StopRoutine(handle);

    /// <summary>Makes the scheduler run. Whoever hands it a task does so by that.</summary>
    public static void CreateInstance()
    {
        if (!Exist)
        {
            _ = Inst;
        }
    }

    protected override void OnFrame()
    {
        now = Clock.RealTime;
        RunFrameTasks();
        lock (postTasks)
        {
            Move(postTasks);
        }

        Move(nextFrameTasks);
        Collect(delayTasks, 0, static left => left <= now);
        Collect(delayTasksWithScale, Clock.DeltaTime, static left => left < 0);
        CollectIntervals();
        for (int i = 0; i < executing.Count; i++)
        {
            Run(executing[i]);
        }

        executing.Clear();
    }

    protected override void OnDispose() => ClearAll();

    internal static bool Run(Action task)
    {
        try
        {
            task();
            return true;
        }
        catch (Exception error)
        {
            Logger.LogError(error);
            return false;
        }
    }

    private static void Add(List<DelayTime> tasks, Action task, double time)
    {
        CreateInstance();
        DelayTime delay = DelayTimePool.Get();
        delay.Time = time;
        delay.Task = task;
        tasks.Add(delay);
    }

    private static void RunFrameTasks()
    {
        for (LinkedListNode<Action>? node = frameTasks.First, next; node is not null; node = next)
        {
            next = node.Next;
            if (!Run(node.Value))
            {
                RemoveFrameListener(node);
            }
        }
    }

    private static void Move(List<Action> tasks)
    {
        executing.AddRange(tasks);
        tasks.Clear();
    }

    private static void Collect(List<DelayTime> tasks, float passed, Func<double, bool> isDue)
    {
        for (int i = tasks.Count - 1; i >= 0; i--)
        {
            DelayTime delay = tasks[i];
            delay.Time -= passed;
            if (isDue(delay.Time))
            {
                executing.Add(delay.Task!);
                tasks.RemoveAt(i);
                Free(delay);
            }
        }
    }

    private static void CollectIntervals()
    {
        for (int i = 0; i < intervalTasks.Count; i++)
        {
            IntervalTime interval = intervalTasks[i];
            interval.LeftTime -= Clock.UnscaledDeltaTime;
            if (interval.LeftTime <= 0)
            {
                executing.Add(interval.Task);
                interval.LeftTime = interval.Interval;
            }

            intervalTasks[i] = interval;
        }
    }

    private static void Free(DelayTime delay)
    {
        delay.Task = null;
        DelayTimePool.Release(delay);
    }

    private static void ClearAll()
    {
        frameTasks.Clear();
        executing.Clear();
        lock (postTasks)
        {
            postTasks.Clear();
        }

        nextFrameTasks.Clear();
        intervalTasks.Clear();
        delayTasks.ForEach(Free);
        delayTasks.Clear();
        delayTasksWithScale.ForEach(Free);
        delayTasksWithScale.Clear();
    }

    /// <summary>One task that waits.</summary>
    private sealed class DelayTime
    {
        /// <summary>When it is due in real time, or how many seconds of game time are left.</summary>
        public double Time;

        public Action? Task;
    }

    /// <summary>One task that comes again.</summary>
    private struct IntervalTime
    {
        public int Id;
        public float LeftTime;
        public float Interval;
        public Action Task;
    }
}
