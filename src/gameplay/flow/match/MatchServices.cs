using Tovan.Vantorra.GamePlay.Minimap;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What comes and goes with each match. A new service is one line here.</summary>
internal static class MatchServices
{
    /// <summary>In the order in which they hear of the match; it is taken down the other way round.</summary>
    public static IMatchService[] Make() =>
    [
        new WeakGuideService(),
        new MatchZones(),
        new MatchRoots(),
        new ScreenEffects(),
        new CarLevels(),
        new NitroService(),
        new AIManager(),
        new TireTracks(),
        new CustomNetSync(),
        new MatchMaps(),
        new StuntService(),
    ];
}
