using Google.Protobuf;
using Google.Protobuf.Reflection;
using Head;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>What a socket server answers to each operation. One that nobody has registered gets its empty reply.</summary>
internal sealed class SocketHandlers
{
    private readonly Dictionary<(int Command, int Type), Handler> _handlers = [];

    /// <summary>Takes the request's bytes; gives the reply's envelope, or none when the client waits for no reply.</summary>
    private delegate IMessage? Handler(Peer peer, ReqHead head, ReadOnlySpan<byte> body);

    /// <summary>Makes a service known. Its operations can then be given handlers of their own.</summary>
    public void AddService(IReadOnlyList<SocketOperation> operations)
    {
        foreach (SocketOperation operation in operations)
        {
            MessageDescriptor request = operation.RequestField.ContainingType;
            IMessage reply = operation.ReplyField.ContainingType.Parser.ParseFrom(ByteString.Empty);
            operation.ReplyField.Accessor.SetValue(reply, operation.ReplyField.MessageType.Parser.ParseFrom(ByteString.Empty));
            _handlers[(operation.Command, operation.Type)] = (_, _, body) =>
            {
                IMessage envelope = request.Parser.ParseFrom(ByteString.Empty);
                Read(body, envelope);
                return reply;
            };
        }
    }

    public void On<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, Func<Peer, ReqHead, TRequest, TReply?> answer)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply>
    {
        _handlers[(operation.Command, operation.Type)] = (peer, head, body) =>
        {
            TRequestBody envelope = new();
            Read(body, envelope);
            TRequest request = operation.ReadRequest(envelope) ?? throw new Refusal(Refusal.BadRequest, "The request is missing.");
            return answer(peer, head, request) is { } reply ? operation.WrapReply(reply) : null;
        };
    }

    public void On<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, Func<Peer, TRequest, TReply?> answer)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply> => On(operation, (peer, _, request) => answer(peer, request));

    /// <summary>For operations that are answered with no more than that they were done.</summary>
    public void On<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, Action<Peer, TRequest> act)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply>, new()
    {
        TReply done = new();
        On(operation, (peer, _, request) =>
        {
            act(peer, request);
            return done;
        });
    }

    public IMessage? Answer(Peer peer, ReqHead head, ReadOnlySpan<byte> body)
    {
        if (!_handlers.TryGetValue((head.Command, head.Type), out Handler? handler))
        {
            throw new Refusal(Refusal.NotFound, $"Nothing here answers operation {head.Type} of service {head.Command}.");
        }

        return handler(peer, head, body);
    }

    private static void Read(ReadOnlySpan<byte> body, IMessage envelope)
    {
        if (!ProtoBinary.TryMerge(body, envelope, out string? error))
        {
            throw new Refusal(Refusal.BadRequest, error);
        }
    }
}
