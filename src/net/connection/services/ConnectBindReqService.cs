using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Introduces the player to the server whenever the connection opens, and sets the game's clock by the answer.</summary>
public sealed class ConnectBindReqService : ConnectBaseService
{
    public override void OnOpen() => Connection.Ask(SessionOperations.Bind, new(), reply =>
    {
        bool isBound = reply is { Success: true, Message: not null };
        if (isBound)
        {
            TimeUtil.SetServerTimestamp(Clock.RealTime, reply.Message!.Timestamp);
        }

        Connection.ConnectServiceControl.OnBind(isBound);
    });
}
