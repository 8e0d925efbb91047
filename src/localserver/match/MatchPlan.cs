using static VantorraV2.GameState;

namespace Tovan.LocalServer;

/// <summary>The states of a match in their order, and how long each lasts.</summary>
internal static class MatchPlan
{
    /// <summary>None may be left out: clients prepare each from the one before.</summary>
    private static readonly (VantorraV2.GameState State, TimeSpan Length)[] Battle =
    [
        (GameStateLoading, TimeSpan.FromSeconds(30)),
        (GameStateWaiting, TimeSpan.FromSeconds(5)),
        (GameStateRunning, TimeSpan.FromMinutes(12)),
        (GameStateFinal, TimeSpan.FromMinutes(4)),
        (GameStateResult, TimeSpan.FromSeconds(20)),
        (GameStateDestroy, TimeSpan.Zero),
    ];

    /// <summary>Players come and go. The clients' free-roam screens belong to the first state, so it stays there.</summary>
    private static readonly (VantorraV2.GameState State, TimeSpan Length)[] FreeRoam =
    [
        (GameStateLoading, TimeSpan.FromDays(365)),
        (GameStateDestroy, TimeSpan.Zero),
    ];

    public static (VantorraV2.GameState State, TimeSpan Length)[] Of(int mode) => mode == RoomModes.FreeRoam ? FreeRoam : Battle;
}
