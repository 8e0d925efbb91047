using Tovan.Engine;

namespace QaviFramework;

/// <summary>Waits for work that may never end.</summary>
internal static class Patience
{
    /// <summary>False when the work still goes on after so many seconds of real time. What it throws in time is thrown here, later it is only logged.</summary>
    public static async GameTask<bool> Wait(GameTask work, double seconds)
    {
        if (!work.IsDone)
        {
            using CancellationTokenSource isOver = new();
            if (await GameTask.WhenAny(work, GameTask.DelayReal(seconds, isOver.Token)) != 0)
            {
                return false;
            }

            isOver.Cancel();
        }

        await work;
        return true;
    }
}
