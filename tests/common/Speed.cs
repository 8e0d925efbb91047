using System.Diagnostics;

namespace Tovan.Tests;

/// <summary>Finds out whether a piece of work can be done in a certain time.</summary>
public static class Speed
{
    /// <summary>So that the work has warmed up.</summary>
    private const int FewestRuns = 100;

    private const double PatienceSeconds = 30;

    /// <summary>Milliseconds of the quickest run. Other programs and the compiler hold up many runs, on a busy machine most: there are more until one was quick enough.</summary>
    /// <param name="prepare">Before each run; takes no time.</param>
    public static double Of(Action work, double wantedMs, Action? prepare = null)
    {
        double quickest = double.MaxValue;
        long begin = Stopwatch.GetTimestamp();
        for (int run = 0; run < FewestRuns || (quickest > wantedMs && Stopwatch.GetElapsedTime(begin).TotalSeconds < PatienceSeconds); run++)
        {
            prepare?.Invoke();
            long start = Stopwatch.GetTimestamp();
            work();
            quickest = Math.Min(quickest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return quickest;
    }
}
