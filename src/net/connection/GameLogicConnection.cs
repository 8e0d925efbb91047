using Tovan.Protocol;
using VantorraV2;

namespace Tovan.Vantorra.Network;

/// <summary>The connection to the server of one match. Whoever plays the match makes it, pumps it each frame, and closes and destroys it.</summary>
public sealed partial class GameLogicConnection() : GameConnection(PushFrames.Match)
{
    /// <summary>That of the current match; none outside matches.</summary>
    public static GameLogicConnection? Inst { get; private set; }

    /// <summary>Data from the player's convoy.</summary>
    public event Action<PushBroadcastFollowGroupData>? OnBroadcastFollowGroupData;

    public override void Setup()
    {
        Inst = this;
        base.Setup();
        AddService(ConnectServiceType.Ping);
        AddService(ConnectServiceType.HearBeat);
        AddService(ConnectServiceType.GamePush);
        AddService(ConnectServiceType.Game);
        ActionService.OnBroadcastFollowGroupData = data => OnBroadcastFollowGroupData?.Invoke(data);
    }

    public override void Destroy()
    {
        base.Destroy();

        // The next match may have its connection already.
        if (Inst == this)
        {
            Inst = null;
        }
    }
}
