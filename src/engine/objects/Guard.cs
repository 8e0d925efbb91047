namespace Tovan.Engine;

/// <summary>Runs game code so that its faults are logged once, with their stack, and the frame goes on.</summary>
public static class Guard
{
    public static void Run<T>(T target, Action<T> call)
    {
        try
        {
            call(target);
        }
        catch (Exception error)
        {
            Log.Exception(error, target as EngineObject);
        }
    }

    /// <summary>Calls every listener, also those after one that failed.</summary>
    public static void Tell<T>(T? listeners, Action<T> call)
        where T : Delegate
    {
        foreach (T listener in Delegate.EnumerateInvocationList(listeners))
        {
            Run(listener, call);
        }
    }

    public static void Run(Action call)
    {
        try
        {
            call();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
