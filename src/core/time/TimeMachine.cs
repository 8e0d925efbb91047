/*
 * Routes callbacks to four separate phases and measures the time of a frame's logic. Each Register
 * method gives its phase the action and order and wraps the returned number in a ticket; the On
 * methods here walk one phase each. For timing, StartFrameLogicTimer sets the origin, the first
 * SetFrameStartTime of a frame stores an offset from it, and FrameTimingEnd lets the next frame
 * store a new one.
 */
using System.Diagnostics;

namespace Tovan.Core;

/// <summary>The frame and timer dispatcher behind <see cref="Core.TimeMachine"/>.</summary>
public sealed partial class TimeMachine : ITimeMachine
{
    private readonly CallbackPhase<float> _updates = new();
    private readonly CallbackPhase<float> _lateUpdates = new();
    private readonly CallbackPhase<float> _fixedUpdates = new();
    private readonly CallbackPhase<long> _omegaLateUpdates = new();
    private long? _stopwatchStart;
    private bool _isFrameStartMarked;
    private long _frameStartTicks;

    /// <summary>
    /// FrameTimingEnd leaves the start offset alone, so this can still be read after it. A start at
    /// 20,000 ticks read at 50,000 gives 30,000, which is 3 ms.
    /// </summary>
    public long CurrentFrameElapsedTimeTicks => StopwatchTicks - _frameStartTicks;

    private long StopwatchTicks => _stopwatchStart is { } start ? Stopwatch.GetElapsedTime(start).Ticks : 0;

    public ITimeTicket? RegisterUpdate(Action<float>? updateAction, int order = 0) => Register(_updates, updateAction, order, TicketType.Update);

    public void RemoveUpdate(Action<float>? updateAction) => _updates.Remove(updateAction);

    public void RemoveUpdate(int actionId) => _updates.Remove(actionId);

    public ITimeTicket? RegisterLateUpdate(Action<float>? lateUpdateAction, int order = 0) => Register(_lateUpdates, lateUpdateAction, order, TicketType.LateUpdate);

    public void RemoveLateUpdate(Action<float>? lateUpdateAction) => _lateUpdates.Remove(lateUpdateAction);

    public void RemoveLateUpdate(int actionId) => _lateUpdates.Remove(actionId);

    public ITimeTicket? RegisterFixedUpdate(Action<float>? fixedUpdateAction, int order = 0) => Register(_fixedUpdates, fixedUpdateAction, order, TicketType.FixedUpdate);

    public void RemoveFixedUpdate(Action<float>? fixedUpdateAction) => _fixedUpdates.Remove(fixedUpdateAction);

    public void RemoveFixedUpdate(int actionId) => _fixedUpdates.Remove(actionId);

    public ITimeTicket? RegisterOmegaLateUpdate(Action<long>? action, int order = 0) => Register(_omegaLateUpdates, action, order, TicketType.OmegaLateUpdate);

    public void RemoveOmegaLateUpdate(Action<long>? action) => _omegaLateUpdates.Remove(action);

    public void RemoveOmegaLateUpdate(int actionId) => _omegaLateUpdates.Remove(actionId);

    public void OnUpdate(float dt) => _updates.Walk(dt);

    public void OnLateUpdate(float dt) => _lateUpdates.Walk(dt);

    public void OnFixedUpdate(float dt) => _fixedUpdates.Walk(dt);

    public void OnOmegaLateUpdate(long elapsedTicks) => _omegaLateUpdates.Walk(elapsedTicks);

    public void StartFrameLogicTimer()
    {
        // The old offset was measured from the old origin, so it is reset together with it.
        _stopwatchStart = Stopwatch.GetTimestamp();
        _frameStartTicks = 0;
        _isFrameStartMarked = false;
    }

    public void SetFrameStartTime()
    {
        // The frame's beginning and its physics steps both call this; only the first call counts,
        // so later steps do not shorten the measured time.
        if (!_isFrameStartMarked)
        {
            _isFrameStartMarked = true;
            _frameStartTicks = StopwatchTicks;
        }
    }

    public void FrameTimingEnd() => _isFrameStartMarked = false;

    /// <summary>
    /// Registering a known action again gives a new ticket with the same number, so disposing
    /// either one ends the registration.
    /// </summary>
    private static TimeTicket? Register<T>(CallbackPhase<T> phase, Action<T>? action, int order, TicketType type) =>
        action is null ? null : new TimeTicket(phase.Register(action, order), type);
}
