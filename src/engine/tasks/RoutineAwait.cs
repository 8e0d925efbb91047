using System.Collections;

namespace Tovan.Engine;

/// <summary>Lets frame-stepped enumerators be awaited.</summary>
public static class RoutineAwait
{
    /// <summary>Starts the steps; the await ends when they have.</summary>
    public static GameTaskAwaiter GetAwaiter(this IEnumerator steps) => Routine.Run(steps).GetAwaiter();
}
