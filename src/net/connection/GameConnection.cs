using Google.Protobuf;
using Head;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Network;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>What the connections to the lobby and to a match have in common: heads, requests, pushes, and services that react to all of it.</summary>
/// <param name="pushFrames">What this server sends unasked. Every other message answers a request.</param>
public abstract class GameConnection(params PushFrame[] pushFrames) : SocketConnection
{
    private const float RequestTimeoutSeconds = 3;

    private ReqHead? _saveSendHead;
    private readonly Lifetime _life = new();
    private int _uid;
    private int _gid;
    private double _clientTime;
    private long _serverTimestamp;

    public ConnectServiceControl ConnectServiceControl { get; } = new();

    /// <summary>Where the game hears of everything that comes over this connection.</summary>
    public ConnectActionService ActionService { get; } = new();

    /// <summary>Requests are numbered from 1.</summary>
    public int LastRequest { get; private set; }

    /// <summary>Before the first connect; a second time changes nothing.</summary>
    public virtual void Setup()
    {
        AddService(ConnectServiceType.BindReq);
        _life.Listen(CoreEvent.ApplicationPause, OnApplicationPause);
    }

    /// <summary>Ends the services. The connection itself is closed by <see cref="SocketConnection.CloseConnect"/>.</summary>
    public virtual void Destroy()
    {
        ConnectServiceControl.Destroy();
        Kernel.Event.Invoke(EventName.GameConnectionDestroy);
        _life.End();
    }

    /// <summary>This server knows the player.</summary>
    public bool IsBound { get => field && IsConnected(); internal set; }

    public int GetUid() => _uid;

    public void SetUid(int uid) => _uid = uid;

    /// <summary>The room or match that requests concern; 0 for none.</summary>
    public int GetGid() => _gid;

    public void SetGid(int gid) => _gid = gid;

    public ConnectBaseService? GetService(ConnectServiceType type) => ConnectServiceControl.GetService(type);

    public void AddService(ConnectServiceType type) => ConnectServiceControl.AddService(type, this);

    /// <summary>Takes effect after the current update or push.</summary>
    public void DeleteService(ConnectServiceType type) => ConnectServiceControl.DeleteService(type);

    /// <summary>Sends a request and calls back once, in a later update or when the connection is given up.</summary>
    /// <param name="gid">Where the request concerns another room than the current one.</param>
    public void Ask<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation,
        TRequest request,
        Action<SocketReply<TReplyBody, TReply>> onReply,
        int? gid = null)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply> =>
        Send(operation, request, (success, code, packet) => onReply(Read(operation, success, code, packet)), _uid, gid ?? _gid);

    /// <summary>Sends a request and wants no reply.</summary>
    /// <param name="uid">Where the head names another sender.</param>
    public void Tell<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, TRequest request, int? uid = null)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply> =>
        Send(operation, request, null, uid ?? _uid, _gid);

    /// <summary>Milliseconds on this server's clock; before its first word, only those since the start.</summary>
    public long GetServerTimestamp() => _serverTimestamp + (long)((Clock.RealTime - _clientTime) * 1000);

    /// <summary>Sets the clock by a time that left the server half a round trip ago.</summary>
    /// <param name="requestTime">Real time, in seconds, at which the server was asked.</param>
    public void CalcServerTimestamp(double requestTime, long serverTime)
    {
        _clientTime = Clock.RealTime;
        _serverTimestamp = serverTime + ((long)((_clientTime - requestTime) * 1000) / 2);
        TimeUtil.SetServerTimestamp(_clientTime, _serverTimestamp);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        ConnectServiceControl.OnUpdate(dt);
    }

    protected override void OnOpen(string message)
    {
        base.OnOpen(message);
        IsBound = false;
        ConnectServiceControl.OnOpen();
        Kernel.Event.Invoke(EventName.GameConnectionOpen);
    }

    protected override void OnError(string message)
    {
        base.OnError(message);
        Kernel.Event.Invoke(EventName.GameConnectionError);
    }

    protected override void OnRsp(int pkId, int code) => Kernel.Event.Invoke(EventName.GameConnectionRsp, pkId, code);

    protected override void OnReq(int pkId) => Kernel.Event.Invoke(EventName.GameConnectionReq, pkId);

    protected override int BeginResolvePack(PackData data, out bool success, out int code)
    {
        success = false;
        code = 0;
        if (!ProtoBinary.TryRead(data.head.Span, out RspHead? head, out string? error))
        {
            Kernel.Log.Warning(error);
            return 0;
        }

        code = head.Code;
        success = code == ReplyCodes.Success;
        foreach (PushFrame frame in pushFrames)
        {
            if (frame.Command == head.Command && frame.Type == head.Type)
            {
                TakePush(frame, head, data);
                return 0;
            }
        }

        if (!success)
        {
            data.errMsg = head.Desc;
            Kernel.Log.Warning("net message error  {0} {1} {2}", head.Command, head.Type, head.Desc);
        }

        return head.Seq;
    }

    /// <summary>The body's bytes are made during the call, so it may be changed and sent again at once.</summary>
    protected void SendProtoMessage(int command, int opType, IMessage body, Action<bool, int, PackData>? callback, int uid, int gid)
    {
        int packetId = ++LastRequest;

        // SPEED: one head for all requests; only its numbers change.
        _saveSendHead ??= new ReqHead
        {
            Lang = Kernel.Inst.GetModule<ITranslateManager>()?.CurrentLanguage ?? "",
            GameType = Const.GameType,
        };
        _saveSendHead.Uid = uid;
        _saveSendHead.Command = command;
        _saveSendHead.Gid = gid;
        _saveSendHead.Rid = gid;
        _saveSendHead.Type = opType;
        _saveSendHead.Seq = packetId;

        PackData packet = PackData.Get();
        packet.head.Write(_saveSendHead);
        packet.body.Write(body);
        SendNetMessage(packet, packetId, callback, RequestTimeoutSeconds);
    }

    private void Send<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, TRequest request, Action<bool, int, PackData>? callback, int uid, int gid)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply>
    {
        TRequestBody envelope = Envelope<TRequestBody>.Shared;
        operation.PutRequest(envelope, request);
        try
        {
            SendProtoMessage(operation.Command, operation.Type, envelope, callback, uid, gid);
        }
        finally
        {
            operation.PutRequest(envelope, null);
        }
    }

    private static SocketReply<TReplyBody, TReply> Read<TRequestBody, TReplyBody, TRequest, TReply>(
        SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, bool success, int code, PackData packet)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply>
    {
        if (ProtoBinary.TryRead(packet.body.Span, out TReplyBody? body, out string? error))
        {
            return new(success, code, packet.errMsg, body, operation.ReadReply(body));
        }

        Kernel.Log.Warning(error);
        return new(false, success ? ReplyCodes.Internal : code, packet.errMsg, null, null);
    }

    private void TakePush(PushFrame frame, RspHead head, PackData data)
    {
        IMessage push = frame.Body.ParseFrom([]);
        if (ProtoBinary.TryMerge(data.body.Span, push, out string? error))
        {
            ConnectServiceControl.OnServerPush(head, push);
        }
        else
        {
            Kernel.Log.Warning(error);
        }
    }

    private void OnApplicationPause(bool pause)
    {
        if (pause)
        {
            PauseConnect();
        }
        else
        {
            StartReconnect();
        }
    }

    /// <summary>SPEED: envelopes have a field for each operation, so one of each kind serves all requests. It is empty between them.</summary>
    private static class Envelope<T> where T : new()
    {
        public static readonly T Shared = new();
    }
}
