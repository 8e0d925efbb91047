using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Activity;

namespace Tovan.LocalServer;

/// <summary>Activities, the sign-in calendar and rewards for binding accounts: none is on at the moment.</summary>
internal sealed class ActivityArea
{
    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchSignInActivityInfo, static (_, _) => new FetchSignInActivityInfoSc { ServerTimestampMs = World.NowMs });
    }
}
