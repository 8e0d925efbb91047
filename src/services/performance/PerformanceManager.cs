/*
 * Serves loads, instantiations and calls from queues, within a budget of time per pass. A request
 * takes an operation from an object pool, fills it, queues it, stamps its start and returns a
 * handle; an instantiation without an instance pool queues a load of its template as well. The
 * late update sets the budget and runs the three queues against it. Initialize reads the predicted
 * times, AfterInitialize fetches the asset module that loads need, and Start registers the update,
 * which Shut ends.
 */
using System.Diagnostics;
using System.Numerics;
using Tovan.AssetModule;
using Tovan.Core;
using Tovan.Core.Pool;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Physics;

namespace Tovan.PerformanceMoniter;

/// <summary>Spreads loads, instantiations and calls over frames: each frame gives half of what its logic left over.</summary>
public sealed partial class PerformanceManager : BaseModule, IPerformanceManager
{
    private const int LowestFrameRate = 30;

    /// <summary>A frame that is too long already still gives this part of its slice, or nothing would ever arrive in a slow scene.</summary>
    private const int LeastShare = 16;

    /// <summary>What an operation counts where real time is stepped: a busy machine must change nothing there.</summary>
    private const long SteppedTicks = TimeSpan.TicksPerMillisecond / 4;

    private readonly OperationQueue<MonitoredCallback> _monitoredCallbacks = new(category: 0, capacity: 1000);
    private readonly CategoryQueues<LoadAssetOperation> _loads = new(capacity: 200);
    private readonly CategoryQueues<InstantiateOperation> _instantiations = new(capacity: 1000);

    // SPEED: the queues ask these for every operation of every frame, so they are made once.
    private readonly Action<uint> _sortMonitoredCallbacks;
    /// <summary>
    /// Calls have no predicted time and no longest delay: they wait whenever the budget is spent,
    /// however long they have been queued.
    /// </summary>
    private readonly Func<MonitoredCallback, bool, bool> _mustCallWait;
    private readonly Func<LoadAssetOperation, bool, bool> _mustLoadWait;
    private readonly Func<InstantiateOperation, bool, bool> _mustInstantiationWait;

    private IAssetsManager? _assetsManager;
    private ITimeTicket? _updateTicket;
    private long _passStart;
    private long _remainFrameTime;
    private int _taken;

    public PerformanceManager()
    {
        _sortMonitoredCallbacks = _ => _monitoredCallbacks.NeedsSorting = true;
        _mustCallWait = (_, _) => IsBusy(0);
        // A load waits if its predicted time does not fit into what is left, unless it heads its
        // category and has waited too long. With a budget of 83333 ticks, one predicted at 200000
        // would never fit; after more than 250 ms at the default limit it runs regardless once it
        // is first.
        _mustLoadWait = (load, isFirst) =>
            IsBusy(GetLoadAssetPredictTime(load.Location, load.AssetType!)) && !(isFirst && HasWaited(load, LoadAssetMaxDelayMs));
        // Without a path nothing is predicted, and only the time already spent counts.
        _mustInstantiationWait = (copy, isFirst) =>
            IsBusy(copy.PrefabPath is { } location ? GetObjInstantiatePredictTime(location) : 0) && !(isFirst && HasWaited(copy, ObjInstantiateMaxDelayMs));
    }

    public long ObjInstantiateMaxDelayMs { get; set; } = 500;

    public long LoadAssetMaxDelayMs { get; set; } = 250;

    private static long NowMs => (long)(Clock.RealTime * 1000);

    private IAssetsManager AssetsManager => _assetsManager ?? throw new InvalidOperationException("The asset module is not there yet.");

    public override string GetModuleName() => "PerformanceMoniter";

    public override void OnRegister(ICore core) => core.RegisterInterface<IPerformanceManager, PerformanceManager>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        FindPoolRoot();
        ReadEstimatedTimetable();
        return base.Initialize(core);
    }

    public override void AfterInitialize(ICore core) => _assetsManager = core.GetModule<IAssetsManager>();

    public override GameTask<TvException?> Start(ICore core)
    {
        _updateTicket = Kernel.TimeMachine.RegisterOmegaLateUpdate(ResLoadAndObjInstantiateUpdate);
        return base.Start(core);
    }

    public override void Shut(ICore core)
    {
        // Null if Start never ran.
        _updateTicket?.Dispose();
        _updateTicket = null;

        // Nobody else knows what rests there, and the next game makes its own.
        EngineObject.Destroy(_poolRoot);
    }

    public ILoadAssetOperation LoadWithCallback<T>(string location, Action<T?>? callback, uint category = 0, uint priority = 0) where T : EngineObject
    {
        LoadAssetOperation load = QueueLoad(location, typeof(T), category, priority);
        LoadHandle handle = new(load);
        if (callback is not null)
        {
            // The queue steps operations only in its pass, so a callback attached after queueing
            // is in time. An asset that is missing or of another type arrives as null.
            load.Completed += end => callback(((LoadAssetOperation)end).Asset as T);
        }

        return handle;
    }

    public IInstantiateOperation InstantiateWithCallback(string location, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true) =>
        QueueInstantiation(location, false, default, default, null, false, callback, category, priority, isAutoReleased);

    public IInstantiateOperation InstantiateWithCallback(
        string location, Vector3 position, Quaternion rotation, Transform? parent, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true) =>
        QueueInstantiation(location, true, position, rotation, parent, false, callback, category, priority, isAutoReleased);

    public IInstantiateOperation InstantiateWithCallback(
        string location, Transform? parent, bool worldPositionStays, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true) =>
        QueueInstantiation(location, false, default, default, parent, worldPositionStays, callback, category, priority, isAutoReleased);

    public IMonitoredCallback MonitorFunctionCall(Action callback, uint priority = 0, bool isAutoReleased = true)
    {
        MonitoredCallback call = FastGenericPool<MonitoredCallback>.Get();
        call.Init(priority, isAutoReleased);
        call.Completed += _ => callback();
        // CategoryQueues attaches this itself in Add; this queue stands alone, so it is done here.
        // The mark only asks for sorting at the next pass.
        call.PriorityChanged += _sortMonitoredCallbacks;
        _monitoredCallbacks.Add(call);
        call.SetStart(NowMs);
        return new MonitoredCallbackHandle(call);
    }

    /// <param name="consumed">What the frame's logic has taken so far.</param>
    internal void ResLoadAndObjInstantiateUpdate(long consumed)
    {
        // Set once for all three queues: what the calls use up is no longer there for loads, nor
        // what loads use for instantiations.
        _passStart = Stopwatch.GetTimestamp();
        _taken = 0;
        _remainFrameTime = CalcuateRemainFrameTime(consumed, Window.TargetFrameRate);

        // In this order a template that arrives now can be copied in the same frame.
        _monitoredCallbacks.Run(_mustCallWait, static call => Recycle(call));
        // Loads are counted by reference, so the queue gives up its own here instead of disposing
        // of the object.
        _loads.Run(_mustLoadWait, static load => load.Release());
        _instantiations.Run(_mustInstantiationWait, static copy =>
        {
            // Its colliders at once: left to the next physics step, those of a whole zone would come together.
            PhysicsWorld.TakeOver();
            Recycle(copy);
        });
    }

    /// <summary>Half of the rest of the frame.</summary>
    internal static long CalcuateRemainFrameTime(long consumed, int targetFrameRate)
    {
        // Targets below 30, zero and negative ones included, count as 30, which also keeps the
        // divisor above zero.
        long slice = TimeSpan.TicksPerSecond / Math.Max(targetFrameRate, LowestFrameRate);
        // At 60 frames a second the slice is 166666 ticks. With 100000 consumed, half the rest is
        // 33333; with 200000 consumed the half is negative, and the least share of 10416 holds.
        return Math.Max((slice - consumed) / 2, slice / LeastShare);
    }

    private static void Recycle(AsyncOperationBase operation)
    {
        // Otherwise the operation stays with the caller, who releases it through the handle.
        if (operation.IsAutoReleased)
        {
            operation.Dispose();
        }
    }

    private bool IsBusy(long predicted)
    {
        // In stepped time each question costs 2500 ticks, whatever its answer. With a budget of
        // 83333 and nothing predicted, 34 questions find room, as the 34th counts 82500, and the
        // 35th, at 85000, does not.
        long spent = Clock.IsStepped ? _taken++ * SteppedTicks : Stopwatch.GetElapsedTime(_passStart).Ticks;
        return predicted + spent >= _remainFrameTime;
    }

    /// <summary>
    /// Both times come from NowMs, as SetStart was given it. Exactly the limit is not yet enough.
    /// </summary>
    private static bool HasWaited(AsyncOperationBase operation, long limitMs) => NowMs - operation.StartFrameTimeMs > limitMs;

    private LoadAssetOperation QueueLoad(string location, Type type, uint category, uint priority)
    {
        LoadAssetOperation load = FastGenericPool<LoadAssetOperation>.Get();
        load.Init(category, priority, AssetsManager, location, type, null);
        _loads.Add(load);
        load.SetStart(NowMs);
        return load;
    }

    private InstantiateHandle QueueInstantiation(
        string location,
        bool setPositionAndRotation,
        Vector3 position,
        Quaternion rotation,
        Transform? parent,
        bool worldPositionStays,
        Action<SceneObject?>? callback,
        uint category,
        uint priority,
        bool isAutoReleased)
    {
        // A pool already has its template, so nothing needs loading. Otherwise the load gets the
        // same category and priority as the copy, and since loads run before instantiations, both
        // can finish in one pass.
        Spares<SceneObject>? pool = PoolOf(location, out SceneObject? template);
        LoadAssetOperation? load = pool is null ? QueueLoad(location, typeof(SceneObject), category, priority) : null;
        InstantiateOperation copy = FastGenericPool<InstantiateOperation>.Get();
        copy.Init(category, priority, setPositionAndRotation, position, rotation, parent, worldPositionStays, load, template, location, pool, isAutoReleased);
        if (callback is not null)
        {
            copy.Completed += end => callback(((InstantiateOperation)end).Result);
        }

        _instantiations.Add(copy);
        copy.SetStart(NowMs);
        // Made after Init, because the handle notes the operation's life number at this moment.
        return new InstantiateHandle(copy);
    }
}
