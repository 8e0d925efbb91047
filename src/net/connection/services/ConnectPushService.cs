using Google.Protobuf;
using Head;
using Tovan.Core;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Passes one family of pushes on, by a table with a row for each kind. Kinds without a row are nobody's business.</summary>
/// <param name="frame">What the family comes in.</param>
/// <param name="open">Takes the envelope out of what the frame holds; none when it is missing.</param>
/// <param name="getType">The kind that the envelope names.</param>
public abstract class ConnectPushService<TEnvelope>(PushFrame frame, Func<IMessage, TEnvelope?> open, Func<TEnvelope, int> getType) : ConnectBaseService
    where TEnvelope : class, IMessage<TEnvelope>, new()
{
    private readonly Dictionary<int, Action<TEnvelope>> _routes = [];

    public sealed override void OnServerPush(RspHead head, IMessage push)
    {
        if (head.Command == frame.Command && head.Type == frame.Type
            && open(push) is { } envelope && _routes.TryGetValue(getType(envelope), out Action<TEnvelope>? route))
        {
            route(envelope);
        }
    }

    protected void Route<TEvent>(PushEvent<TEnvelope, TEvent> kind, Action<TEvent> take) where TEvent : class, IMessage<TEvent> =>
        _routes.Add(kind.Type, envelope =>
        {
            if (kind.Read(envelope) is { } pushed)
            {
                take(pushed);
            }
        });

    /// <summary>For those whose kind alone is the news: a record that is missing counts as an empty one.</summary>
    protected void RouteBare<TEvent>(PushEvent<TEnvelope, TEvent> kind, Action<TEvent> take) where TEvent : class, IMessage<TEvent>, new() =>
        _routes.Add(kind.Type, envelope => take(kind.Read(envelope) ?? new TEvent()));

    /// <inheritdoc cref="RouteBare{TEvent}(PushEvent{TEnvelope, TEvent}, Action{TEvent})"/>
    protected void RouteBare<TEvent>(PushEvent<TEnvelope, TEvent> kind, GameEvent<TEvent> news) where TEvent : class, IMessage<TEvent>, new() =>
        RouteBare(kind, pushed => Kernel.Event.Invoke(news, pushed));

    /// <summary>For those that the whole game may hear of.</summary>
    protected void Route<TEvent>(PushEvent<TEnvelope, TEvent> kind, GameEvent<TEvent> news) where TEvent : class, IMessage<TEvent> =>
        Route(kind, pushed => Kernel.Event.Invoke(news, pushed));
}
