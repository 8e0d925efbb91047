using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The looks of an opponent by the names of their items.</summary>
internal static class EnemyLooks
{
    private static readonly (EOtherPlayerMinimapItemState State, string Ending)[] s_endings =
    [
        (EOtherPlayerMinimapItemState.Normal, ""), (EOtherPlayerMinimapItemState.NonPkable, "Nonpkable"), (EOtherPlayerMinimapItemState.PkingWithSelf, "Pking"),
        (EOtherPlayerMinimapItemState.PkingWithTeammate, "PkingTeammate"), (EOtherPlayerMinimapItemState.TraceNormal, "Trace"),
        (EOtherPlayerMinimapItemState.TraceNonPkable, "NonpkableTrace"), (EOtherPlayerMinimapItemState.TracePking, "PkingTrace"),
    ];

    public static void Find(Dictionary<EOtherPlayerMinimapItemState, MinimapItem> into, Func<string, MinimapItem?> find, string name)
    {
        foreach ((EOtherPlayerMinimapItemState state, string ending) in s_endings)
        {
            if (find(name + ending) is { } item)
            {
                into[state] = item;
            }
        }
    }
}
