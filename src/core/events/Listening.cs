/*
 * Ties a subscription on the bus to a cancellation token, so that the listener is taken off when
 * the token is cancelled. Listen uses the owner's DestroyToken and ListenWhileEnabled his
 * DisableToken; the overloads differ only in the key and callback types. All of them end in Bind,
 * which adds the callback to the current bus and registers the matching removal. Nothing is
 * returned to the caller, so ending a subscription is left to the token.
 */
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Hearing events without having to forget them: each listener belongs to somebody and ends with him.</summary>
/// <remarks>
/// <c>this.Listen(EventName.X, OnX)</c> lasts until its owner is destroyed or shut; <c>this.ListenWhileEnabled(…)</c>, called in
/// <c>OnEnabled</c>, until he is switched off. Plain objects own a <see cref="Lifetime"/> and listen through that.
/// </remarks>
public static class Listening
{
    /// <summary>
    /// The two lambdas get the bus, key and callback as arguments and capture nothing. This lets
    /// one Bind serve every key type, while the compiler picks the matching bus overload here.
    /// </summary>
    public static void Listen(this ILifetime owner, GameEvent news, Action callback) =>
        Bind(owner.DestroyToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void Listen<T>(this ILifetime owner, GameEvent<T> news, Action<T> callback) =>
        Bind(owner.DestroyToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void Listen<T1, T2>(this ILifetime owner, GameEvent<T1, T2> news, Action<T1, T2> callback) =>
        Bind(owner.DestroyToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void Listen<T1, T2, T3>(this ILifetime owner, GameEvent<T1, T2, T3> news, Action<T1, T2, T3> callback) =>
        Bind(owner.DestroyToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void Listen<T1, T2, T3, T4>(this ILifetime owner, GameEvent<T1, T2, T3, T4> news, Action<T1, T2, T3, T4> callback) =>
        Bind(owner.DestroyToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    /// <summary>For events that are their own type.</summary>
    public static void Listen<TEvent>(this ILifetime owner, Action<TEvent> callback) =>
        Bind(owner.DestroyToken, "", callback, static (bus, _, heard) => bus.AddListener(heard), static (bus, _, heard) => bus.RemoveListener(heard));

    /// <summary>
    /// The token is read once, at this call. When it is cancelled the subscription is gone for
    /// good, so the owner has to call again each time he is switched on.
    /// </summary>
    public static void ListenWhileEnabled(this ISwitchedLifetime owner, GameEvent news, Action callback) =>
        Bind(owner.DisableToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void ListenWhileEnabled<T>(this ISwitchedLifetime owner, GameEvent<T> news, Action<T> callback) =>
        Bind(owner.DisableToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void ListenWhileEnabled<T1, T2>(this ISwitchedLifetime owner, GameEvent<T1, T2> news, Action<T1, T2> callback) =>
        Bind(owner.DisableToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void ListenWhileEnabled<T1, T2, T3>(this ISwitchedLifetime owner, GameEvent<T1, T2, T3> news, Action<T1, T2, T3> callback) =>
        Bind(owner.DisableToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    public static void ListenWhileEnabled<T1, T2, T3, T4>(this ISwitchedLifetime owner, GameEvent<T1, T2, T3, T4> news, Action<T1, T2, T3, T4> callback) =>
        Bind(owner.DisableToken, news, callback, static (bus, key, heard) => bus.AddListener(key, heard), static (bus, key, heard) => bus.RemoveListener(key, heard));

    /// <summary>For events that are their own type.</summary>
    public static void ListenWhileEnabled<TEvent>(this ISwitchedLifetime owner, Action<TEvent> callback) =>
        Bind(owner.DisableToken, "", callback, static (bus, _, heard) => bus.AddListener(heard), static (bus, _, heard) => bus.RemoveListener(heard));

    /// <summary>
    /// The add and remove passed in must be counterparts for the same key and callback. Events by
    /// type have no key, so their lambdas ignore the one they are given.
    /// </summary>
    private static void Bind<TKey, TCallback>(CancellationToken until, TKey news, TCallback callback, Action<IEventManager, TKey, TCallback> add, Action<IEventManager, TKey, TCallback> remove)
    {
        // The bus of today: after a restart there is another one, which knows nothing of this listener.
        IEventManager bus = Core.Event;
        // Adding comes first because registering on a token that is already cancelled runs the
        // removal at once. In that case the listener is added and immediately taken off; in
        // reverse order the removal would find nothing and the listener would stay.
        add(bus, news, callback);
        // The removal is itself the state object, which lets the registered lambda be static. It
        // keeps the bus, key and callback reachable until the token is cancelled or let go. A
        // token that can never be cancelled never runs it, and the listener then stays until it is
        // removed by hand.
        until.UnsafeRegister(static bond => ((Action)bond!)(), (Action)(() => remove(bus, news, callback)));
    }
}
