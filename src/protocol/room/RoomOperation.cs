using Google.Protobuf;
using Google.Protobuf.Reflection;
using Room;

namespace Tovan.Protocol;

/// <summary>One request that the room service answers.</summary>
public abstract class RoomOperation(RoomOpType type, FieldDescriptor requestField, FieldDescriptor replyField)
{
    /// <summary>The type in the request's head.</summary>
    public RoomOpType Type { get; } = type;

    public FieldDescriptor RequestField { get; } = requestField;

    public FieldDescriptor ReplyField { get; } = replyField;
}

/// <inheritdoc/>
public sealed class RoomOperation<TRequest, TReply> : RoomOperation
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>
{
    private static readonly EnvelopeField<RoomReqBody, TRequest> Request = new();
    private static readonly EnvelopeField<RoomRspBody, TReply> Reply = new();

    public RoomOperation(RoomOpType type) : base(type, Request.Descriptor, Reply.Descriptor)
    {
    }

    public RoomReqBody WrapRequest(TRequest request) => Request.Wrap(request);

    public TRequest? ReadRequest(RoomReqBody envelope) => Request.Read(envelope);

    public RoomRspBody WrapReply(TReply reply) => Reply.Wrap(reply);

    public TReply? ReadReply(RoomRspBody envelope) => Reply.Read(envelope);
}
