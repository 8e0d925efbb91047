using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Introduces the player to the server whenever the connection opens, and sets the game's clock by the answer.</summary>
public sealed class ConnectBindReqService : ConnectBaseService
{
    public override void OnOpen() => RequestBind();

    public void RequestBind() => Connection.Ask(SessionOperations.Bind, new(), reply =>
    {
        if (reply.Code == ReplyCodes.TimedOut && Connection.IsConnected())
        {
            // Heartbeats may go on well after this one loss, and then nothing else would ever bring the player in.
            RequestBind();
            return;
        }

        bool isBound = reply is { Success: true, Message: not null };
        if (isBound)
        {
            TimeUtil.SetServerTimestamp(Clock.RealTime, reply.Message!.Timestamp);
        }

        Connection.IsBound = isBound;
        Connection.ConnectServiceControl.OnBind(isBound);
        if (reply.Code == ReplyCodes.NotSignedIn)
        {
            Kernel.Event.Invoke(EventName.GameConnectionSignedOut);
        }
    });
}
