using Tovan.Vantorra.GamePlay.Common.AOI;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Who and what is near, for the time of a match.</summary>
internal sealed class MatchZones : IMatchService
{
    public CullingZone CarPacks { get; } = new();

    public CullingZone Neutrals { get; } = new();

    public CullingZone RewardItems { get; } = new();

    public BoundsCullingZone Cars { get; } = new();

    public Zone Shops { get; } = new();

    public void OnStartGame(PlayManager match) => match.Zones = this;

    public void OnGameInitialized(PlayManager match) => CarManager.Instance?.SetupCarAOI();

    public void OnGameExit(PlayManager match) => match.Zones = null;
}
