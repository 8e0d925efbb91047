/*
 * Sends a typed request as JSON to the operation's path and turns the raw answer into a typed
 * reply or an error. The data managers pass through Post, so a change to retries, parsing or error
 * codes here reaches their requests together.
 */
using Google.Protobuf;
using Pb;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace VantorraV2;

/// <summary>How every call of the HTTP API goes out, and how its answer becomes one of two callbacks.</summary>
internal static class ApiCalls
{
    /// <summary>Whoever waits for a reply that cannot be read is told so, as if none had come.</summary>
    public const int Unreadable = -200;

    private const int RetryCount = 3;

    /// <summary>
    /// The type arguments come from the operation, so a request or callback of another operation
    /// does not compile.
    /// </summary>
    public static void Post<TRequest, TReply>(
        this HttpOperation<TRequest, TReply> operation, TRequest request, Action<TReply>? successCallback, Action<int, string, ErrorSc>? failedCallback)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new()
    {
        if (Kernel.Inst.GetModule<ILogicNetwork>() is not { } network)
        {
            Log.Error($"{operation.Path} was called before there is a network.");
            return;
        }

        network.HttpRequestPostAsync(operation.Path, ProtoJson.Write(request), Take, RetryCount);

        void Take(bool isSuccess, string body, int code, string message)
        {
            if (!isSuccess)
            {
                // A body that does not parse as ErrorSc is replaced by an empty one, while code
                // and message pass through unchanged.
                failedCallback?.Invoke(code, message, ProtoJson.TryRead(body, out ErrorSc? refusal, out _) ? refusal : new ErrorSc());
            }
            else if (ProtoJson.TryRead(body, out TReply? reply, out string? error))
            {
                successCallback?.Invoke(reply);
            }
            else
            {
                Kernel.Log.Error($"{operation.Path}: {error}");
                // Without a translation module or text, the player sees the parser's own message.
                Kernel.Event.Invoke(UIEventName.CommonTip, Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation("ApiCalls.Unreadable") ?? error);
                failedCallback?.Invoke(Unreadable, error, new ErrorSc());
            }
        }
    }
}
