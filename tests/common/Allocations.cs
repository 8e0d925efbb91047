namespace Tovan.Tests;

/// <summary>Measures what a piece of work leaves on the heap once it has warmed up.</summary>
public static class Allocations
{
    /// <summary>The least of several runs: the runtime itself allocates now and then when it compiles a method anew.</summary>
    public static long Of(Action work)
    {
        long least = long.MaxValue;
        for (int run = 0; run < 10; run++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        return least;
    }
}
