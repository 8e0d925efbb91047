using Google.Protobuf;
using Head;

namespace Tovan.Vantorra.Network;

/// <summary>The services of one connection, told of everything in the order in which they were added.</summary>
public sealed class ConnectServiceControl
{
    // Few enough to be searched, and a list can grow while it is walked through.
    private readonly List<(ConnectServiceType Type, ConnectBaseService Service)> _services = [];
    private readonly List<ConnectServiceType> _waitRemoveList = [];

    /// <summary>A service that is there already stays, unless it waits for its removal.</summary>
    public void AddService(ConnectServiceType type, GameConnection connection)
    {
        if (_waitRemoveList.RemoveAll(waiting => waiting == type) > 0)
        {
            _services.RemoveAll(known => known.Type == type);
        }

        if (GetService(type) is null)
        {
            ConnectBaseService service = CreateService(type);
            service.Connection = connection;
            _services.Add((type, service));
        }
    }

    /// <summary>Safe inside a push: the service stays until all have had it.</summary>
    public void DeleteService(ConnectServiceType type) => _waitRemoveList.Add(type);

    public ConnectBaseService? GetService(ConnectServiceType type) => _services.Find(known => known.Type == type).Service;

    public void OnOpen() => Tell(0, static (service, _) => service.OnOpen());

    public void OnBind(bool succ) => Tell(succ, static (service, succ) => service.OnBind(succ));

    public void OnUpdate(float dt)
    {
        Tell(dt, static (service, dt) => service.OnUpdate(dt));
        RemoveWaiting();
    }

    public void OnServerPush(RspHead head, IMessage push)
    {
        Tell((head, push), static (service, pushed) => service.OnServerPush(pushed.head, pushed.push));
        RemoveWaiting();
    }

    public void Destroy() => _services.Clear();

    private void Tell<T>(T what, Action<ConnectBaseService, T> tell)
    {
        for (int i = 0; i < _services.Count; i++)
        {
            tell(_services[i].Service, what);
        }
    }

    private void RemoveWaiting()
    {
        // SPEED: a closure for each frame otherwise.
        if (_waitRemoveList.Count > 0)
        {
            _services.RemoveAll(known => _waitRemoveList.Contains(known.Type));
            _waitRemoveList.Clear();
        }
    }

    private static ConnectBaseService CreateService(ConnectServiceType type) => type switch
    {
        ConnectServiceType.RoomPush => new ConnectRoomPushService(),
        ConnectServiceType.APIPush => new ConnectApiPushService(),
        ConnectServiceType.MatchPush => new ConnectMatchPushService(),
        ConnectServiceType.GamePush => new ConnectGamePushService(),
        ConnectServiceType.ChatPush => new ConnectChatPushService(),
        ConnectServiceType.Room => new ConnectRoomService(),
        ConnectServiceType.Game => new ConnectGameService(),
        ConnectServiceType.BindReq => new ConnectBindReqService(),
        ConnectServiceType.Ping => new ConnectPingService(),
        ConnectServiceType.HearBeat => new ConnectHearBeatService(),
        _ => throw new ArgumentOutOfRangeException(nameof(type)),
    };
}
