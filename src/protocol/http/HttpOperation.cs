using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>One request that the lobby's HTTP API answers.</summary>
public abstract class HttpOperation
{
    private const string RequestEnding = "Cs";

    protected HttpOperation(MessageDescriptor request, MessageDescriptor reply)
    {
        // An area is a schema package, an operation a pair of messages: the path follows from the request.
        Area = request.File.Package.Split('.')[^1];
        Name = request.Name[..^RequestEnding.Length];
        Path = $"/api/{Area}/{Name}";
        Request = request;
        Reply = reply;
    }

    public string Area { get; }

    public string Name { get; }

    public string Path { get; }

    public MessageDescriptor Request { get; }

    public MessageDescriptor Reply { get; }
}

/// <inheritdoc/>
public sealed class HttpOperation<TRequest, TReply>() : HttpOperation(new TRequest().Descriptor, new TReply().Descriptor)
    where TRequest : class, IMessage<TRequest>, new()
    where TReply : class, IMessage<TReply>, new();
