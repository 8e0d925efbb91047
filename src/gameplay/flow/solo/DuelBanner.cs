/*
 * Announces a duel with two events, the faces first and "go" two seconds later; if either player
 * is missing neither is raised, and cancelling the token ends the wait between them.
 */
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>Two faces, then "go".</summary>
internal static class DuelBanner
{
    private const double SecondsUntilGo = 2;

    public static async GameTask Show(PlayerModelData? left, PlayerModelData? right, CancellationToken token)
    {
        if (left is null || right is null)
        {
            return;
        }

        Kernel.Event.Invoke(GameplayEvent.SHOW_PK_BANNER, left, right);
        await GameTask.Delay(SecondsUntilGo, token);
        Kernel.Event.Invoke(EventName.SHOW_PK_GO);
    }
}
