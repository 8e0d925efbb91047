using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>One kind of event that a server pushes: its number and its field in the push envelope.</summary>
public abstract class PushEvent(int type, FieldDescriptor field)
{
    /// <summary>What the envelope's type field says; not the number of the event's field.</summary>
    public int Type { get; } = type;

    public FieldDescriptor Field { get; } = field;
}

/// <inheritdoc/>
public sealed class PushEvent<TEnvelope, TEvent> : PushEvent
    where TEnvelope : class, IMessage<TEnvelope>, new()
    where TEvent : class, IMessage<TEvent>
{
    /// <summary>Every push envelope begins with the event's type.</summary>
    private const int TypeFieldNumber = 1;

    private static readonly EnvelopeField<TEnvelope, TEvent> EventField = new();
    private static readonly IFieldAccessor TypeField = new TEnvelope().Descriptor.FindFieldByNumber(TypeFieldNumber).Accessor;

    public PushEvent(int type) : base(type, EventField.Descriptor)
    {
    }

    /// <summary>None when the server named this event but sent none.</summary>
    public TEvent? Read(TEnvelope envelope) => EventField.Read(envelope);

    public TEnvelope Wrap(TEvent pushed)
    {
        TEnvelope envelope = EventField.Wrap(pushed);
        TypeField.SetValue(envelope, Type);
        return envelope;
    }
}
