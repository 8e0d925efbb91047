/*
 * Holds the state of one count-down, which CountDownMgr takes from RefPool, sets up through Reset,
 * advances on each pass and puts back after removal.
 */
namespace QaviFramework;

public sealed partial class CountDownMgr
{
    /// <summary>One count-down; all times are seconds of real time.</summary>
    public sealed class CountDownData : IRefPool
    {
        public int Guid;

        /// <summary>0 never ends.</summary>
        public double TotalTime;

        /// <summary>
        /// With 0, the manager calls back on each pass.
        /// </summary>
        public double Interval;
        public double ElapseTime;
        public double StartTime;
        /// <summary>
        /// Moves on by whole intervals, not to the present time, so a late pass does not shift the
        /// later calls.
        /// </summary>
        public double LastCallBackTime;
        public double EndTime;
        public bool Forver;
        public TimerCallback? TimerCallback;

        public void Reset(double totalTime, double interval, TimerCallback? timerCallback, bool forver)
        {
            TotalTime = totalTime;
            Interval = interval;
            TimerCallback = timerCallback;
            Forver = forver;
            Restart(0);
        }

        /// <summary>Counts as if it had begun that long ago.</summary>
        public void Restart(double elapsed)
        {
            // Restart(3) at time 100 with a total of 10 gives start 97 and end 107; the next
            // interval still counts from 100.
            ElapseTime = elapsed;
            LastCallBackTime = GetTime();
            StartTime = LastCallBackTime - elapsed;
            EndTime = StartTime + TotalTime;
        }

        public void Recycle()
        {
            Guid = 0;
            TotalTime = Interval = ElapseTime = StartTime = LastCallBackTime = EndTime = 0;
            Forver = false;
            // Otherwise the pooled object would keep the callback's target alive.
            TimerCallback = null;
        }
    }
}
