/*
 * Keeps repeating timers that OnTimerUpdate advances by the frame's seconds. RegisterTimer finds
 * or makes a Timer and puts a new one into the pending list; the next pass gives it a slot in the
 * group of its order, walks the groups from the highest order down, and then releases the timers
 * it found marked. Removal only sets a mark, so groups and slots stay unchanged while callbacks
 * run. Both dictionaries hold a timer from its registration until its release, which returns it to
 * the pool.
 */
using Tovan.Core.Pool;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Repeating timers. One pass a frame: new timers join before it, marked ones leave after it, so callbacks may register and remove as they like.</summary>
public sealed partial class TimeMachine
{
    private readonly Spares<Timer> _timerPool = new(static () => new Timer(), onRelease: static timer => timer.Clear(), capacity: 20);
    private readonly Dictionary<Action<int>, Timer> _timersByAction = [];
    private readonly Dictionary<int, Timer> _timersById = [];
    private readonly OrderGroups<Timer> _timerGroups = new();
    private readonly List<Timer> _pendingTimers = [];

    public ITimeTicket? RegisterTimer(Action<int>? timerAction, float intervalS, int repeats = -1, int order = 0)
    {
        // Written as a negation so that NaN is refused along with zero and negative intervals.
        if (!(intervalS > 0))
        {
            Core.Log.Error("定时器的间隔必须大于0");
            return null;
        }

        if (timerAction is null)
        {
            return null;
        }

        if (!_timersByAction.TryGetValue(timerAction, out Timer? timer))
        {
            timer = _timerPool.Get();
            timer.Init(timerAction, intervalS, repeats, order);
            timer.Id = CallbackIds.Next();
            _timersByAction.Add(timerAction, timer);
            _timersById.Add(timer.Id, timer);
            _pendingTimers.Add(timer);
        }
        else if (timer.IsMarkedForDelete)
        {
            // Removed earlier in this frame: it runs on, under a new number, so that the old tickets are spent.
            _timersById.Remove(timer.Id);
            // A timer removed while still pending is also revived here; it is not added to the
            // pending list again, since it is still in it, and one that has a slot keeps that
            // slot.
            timer.Id = CallbackIds.Next();
            _timersById.Add(timer.Id, timer);
            timer.Reset(timerAction, intervalS, repeats, order);
        }
        else if (timer.Group is not null)
        {
            // A running timer starts over with the new settings but keeps its number, so earlier
            // tickets still end it. One that is still pending matches no branch and keeps its
            // first settings.
            timer.Reset(timerAction, intervalS, repeats, order);
        }

        return new TimeTicket(timer.Id, TicketType.Timer);
    }

    public void RemoveTimer(Action<int>? timerAction)
    {
        if (timerAction is not null && _timersByAction.TryGetValue(timerAction, out Timer? timer))
        {
            timer.MarkForDelete();
        }
    }

    public void RemoveTimer(int actionId)
    {
        if (_timersById.TryGetValue(actionId, out Timer? timer))
        {
            timer.MarkForDelete();
        }
    }

    public void OnTimerUpdate(float dt)
    {
        ActivatePending();
        if (_timersById.Count == 0)
        {
            return;
        }

        using PooledObject<List<Timer>> handle = FastListPool<Timer>.Get(out List<Timer> ended);
        // A timer marked by a callback after its slot was passed stays until the next pass, where
        // OnUpdate skips it and it is collected.
        for (int i = _timerGroups.Count - 1; i >= 0; i--)
        {
            OrderGroup<Timer> group = _timerGroups[i];
            for (int slot = 0; slot < group.Count; slot++)
            {
                if (group.Items[slot] is { } timer)
                {
                    timer.OnUpdate(dt);
                    if (timer.IsMarkedForDelete)
                    {
                        ended.Add(timer);
                    }
                }
            }
        }

        foreach (Timer timer in ended)
        {
            // A later callback of this pass may have registered it anew.
            if (timer.IsMarkedForDelete)
            {
                Release(timer);
            }
        }
    }

    private void ActivatePending()
    {
        foreach (Timer timer in _pendingTimers)
        {
            if (timer.IsMarkedForDelete)
            {
                Release(timer);
            }
            else
            {
                timer.Group = _timerGroups.Of(timer.Order);
                timer.Slot = timer.Group.Take(timer);
            }
        }

        _pendingTimers.Clear();
    }

    private void Release(Timer timer)
    {
        // The action and the number are the dictionary keys, and the slot is needed for freeing,
        // so the pool comes last: its release callback clears Action and Group.
        _timersByAction.Remove(timer.Action!);
        _timersById.Remove(timer.Id);
        timer.Group?.Free(timer.Slot);
        _timerPool.Release(timer);
    }

    /// <summary>One repeating timer; it fires at most once a frame, and what a frame is too long is not carried over.</summary>
    public sealed class Timer
    {
        public Action<int>? Action { get; private set; }

        public int Order { get; private set; }

        /// <summary>Seconds.</summary>
        public float IntervalS { get; private set; }

        /// <summary>Below 0 for ever, 0 never.</summary>
        public int Repeats { get; private set; }

        /// <summary>Seconds since the last firing.</summary>
        public float TimerS { get; private set; }

        public int RepeatCount { get; private set; }

        public bool IsMarkedForDelete { get; private set; }

        internal int Id { get; set; }

        /// <summary>Where it sits; null while it waits for its first pass.</summary>
        internal OrderGroup<Timer>? Group { get; set; }

        internal int Slot { get; set; }

        public void Init(Action<int> action, float intervalS, int repeats, int order) => Reset(action, intervalS, repeats, order);

        public void Reset(Action<int> action, float intervalS, int repeats, int order)
        {
            Action = action;
            IntervalS = intervalS;
            Repeats = repeats;
            Order = order;
            TimerS = 0;
            RepeatCount = 0;
            IsMarkedForDelete = false;
        }

        public void MarkForDelete() => IsMarkedForDelete = true;

        public void OnUpdate(float dt)
        {
            if (IsMarkedForDelete || (Repeats >= 0 && RepeatCount >= Repeats))
            {
                return;
            }

            // With an interval of 0.5 and frames of 0.3, the sum reaches 0.6 in the second frame;
            // the timer fires and restarts at 0, dropping the 0.1.
            TimerS += dt;
            if (TimerS < IntervalS)
            {
                return;
            }

            // Both change before the call, so when the callback registers itself again, the zero
            // count set by Reset stands and the check below does not end the timer.
            TimerS = 0;
            RepeatCount++;
            try
            {
                Action!(RepeatCount);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }

            if (Repeats > 0 && RepeatCount >= Repeats)
            {
                MarkForDelete();
            }
        }

        /// <summary>
        /// Dropping Action lets go of the callback's object, and a null Group is what shows a
        /// reused timer as pending. The delete mark stays until Init resets it.
        /// </summary>
        internal void Clear()
        {
            Action = null;
            Group = null;
            TimerS = 0;
            RepeatCount = 0;
        }
    }
}
