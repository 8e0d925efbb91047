/*
 * Forwards to Core.Event with T inferred from the listener; one that listens to two event types
 * must name T.
 */
namespace Tovan.Core;

/// <summary>Lets a listener object subscribe itself.</summary>
public static class EventManagerExtension
{
    public static void StartListening<T>(this IEventListener<T> caller) where T : struct => Core.Event.AddListener(caller);

    public static void StopListening<T>(this IEventListener<T> caller) where T : struct => Core.Event.RemoveListener(caller);
}
