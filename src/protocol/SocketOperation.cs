using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>One request that a service behind a socket answers.</summary>
public abstract class SocketOperation(int command, int type, FieldDescriptor requestField, FieldDescriptor replyField)
{
    /// <summary>Names the service in the request's head.</summary>
    public int Command { get; } = command;

    /// <summary>Names the operation in the request's head.</summary>
    public int Type { get; } = type;

    public FieldDescriptor RequestField { get; } = requestField;

    public FieldDescriptor ReplyField { get; } = replyField;
}

/// <inheritdoc/>
public class SocketOperation<TRequestBody, TReplyBody, TRequest, TReply>(int command, int type)
    : SocketOperation(command, type, Request.Descriptor, Reply.Descriptor)
    where TRequestBody : class, IMessage<TRequestBody>, new()
    where TReplyBody : class, IMessage<TReplyBody>, new()
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>
{
    private static readonly EnvelopeField<TRequestBody, TRequest> Request = new();
    private static readonly EnvelopeField<TReplyBody, TReply> Reply = new();

    public TRequestBody WrapRequest(TRequest request) => Request.Wrap(request);

    /// <summary>For envelopes that are used again; none clears the field.</summary>
    public void PutRequest(TRequestBody envelope, TRequest? request) => Request.Put(envelope, request);

    public TRequest? ReadRequest(TRequestBody envelope) => Request.Read(envelope);

    public TReplyBody WrapReply(TReply reply) => Reply.Wrap(reply);

    public TReply? ReadReply(TReplyBody envelope) => Reply.Read(envelope);
}
