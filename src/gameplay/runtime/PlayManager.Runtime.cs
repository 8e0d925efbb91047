using Tovan.Vantorra.GamePlay.Common.AOI;

namespace Tovan.Vantorra.GamePlay;

// What stands and happens on the track.
public partial class PlayManager
{
    // None before the match has started and after it has been left, when some still ask.
    public CullingZone? CarPackZone => Zones?.CarPacks;

    public CullingZone? NeutralZone => Zones?.Neutrals;

    public CullingZone? RewardItemZone => Zones?.RewardItems;

    public BoundsCullingZone? CarZone => Zones?.Cars;

    public Zone? ShopZone => Zones?.Shops;

    internal MatchZones? Zones { get; set; }

    partial void AddRuntimeServices(List<IMatchService> services)
    {
        services.Add(new MatchZones());
    }
}
