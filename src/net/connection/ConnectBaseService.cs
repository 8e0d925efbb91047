using Google.Protobuf;
using Head;

namespace Tovan.Vantorra.Network;

/// <summary>Something that a connection does by itself: it reacts to what happens there.</summary>
public abstract class ConnectBaseService
{
    public GameConnection Connection { get; internal set; } = null!;

    /// <summary>Where the service tells the game what it found out.</summary>
    protected ConnectActionService Actions => Connection.ActionService;

    /// <summary>The connection is open, for the first time or again.</summary>
    public virtual void OnOpen()
    {
    }

    /// <summary>The server knows, or refuses to know, who is at this end.</summary>
    public virtual void OnBind(bool succ)
    {
    }

    public virtual void OnUpdate(float dt)
    {
    }

    /// <summary>Every service sees every push and takes its own.</summary>
    public virtual void OnServerPush(RspHead head, IMessage push)
    {
    }
}
