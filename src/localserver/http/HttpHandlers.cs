using Google.Protobuf;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>What the HTTP API answers to each operation. One that nobody has registered gets its empty reply.</summary>
internal sealed class HttpHandlers
{
    private readonly Dictionary<string, Route> _routes = [];

    public HttpHandlers()
    {
        foreach (HttpOperation operation in HttpOperations.All)
        {
            IMessage reply = operation.Reply.Parser.ParseFrom(ByteString.Empty);
            _routes[operation.Path] = new Route(HttpAccess.Player, (_, _) => reply);
        }
    }

    /// <summary>For signed-in players.</summary>
    public void On<TRequest, TReply>(HttpOperation<TRequest, TReply> operation, Func<HttpCall, TRequest, TReply> answer)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new() => On(HttpAccess.Player, operation, answer);

    public void On<TRequest, TReply>(HttpAccess access, HttpOperation<TRequest, TReply> operation, Func<HttpCall, TRequest, TReply> answer)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new()
    {
        _routes[operation.Path] = new Route(access, (call, json) =>
            ProtoJson.TryRead(json, out TRequest? request, out string? error)
                ? answer(call, request)
                : throw new Refusal(Refusal.BadRequest, error, Pb.ErrorCode.ParamError));
    }

    public void Refuse(HttpOperation operation, Func<Refusal> reason) =>
        _routes[operation.Path] = new Route(HttpAccess.Game, (_, _) => throw reason());

    public Route? Find(string path) => _routes.GetValueOrDefault(path);

    public sealed record Route(HttpAccess Access, Func<HttpCall, string, IMessage> Answer);
}
