using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>The field of an envelope that holds one kind of message; the schema says which it is.</summary>
public sealed class EnvelopeField<TEnvelope, TMessage>
    where TEnvelope : class, IMessage<TEnvelope>, new()
    where TMessage : class, IMessage<TMessage>
{
    public FieldDescriptor Descriptor { get; } = new TEnvelope().Descriptor.Fields.InFieldNumberOrder()
        .Single(field => field.FieldType == FieldType.Message && field.MessageType.ClrType == typeof(TMessage));

    /// <summary>None when the envelope holds something else.</summary>
    public TMessage? Read(TEnvelope envelope) => (TMessage?)Descriptor.Accessor.GetValue(envelope);

    public TEnvelope Wrap(TMessage message)
    {
        TEnvelope envelope = new();
        Put(envelope, message);
        return envelope;
    }

    /// <summary>None clears the field.</summary>
    public void Put(TEnvelope envelope, TMessage? message) => Descriptor.Accessor.SetValue(envelope, message);
}
