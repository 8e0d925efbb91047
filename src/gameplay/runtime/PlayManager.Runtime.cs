using Tovan.Vantorra.Car;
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

    /// <summary>The local player's; none while he is out.</summary>
    internal static CarController? OwnCar => CarManager.Instance?.selfPlayerView?.Car() as CarController;

    /// <summary>None outside a match.</summary>
    public AIManager? AIManager { get; internal set; }

    internal MatchZones? Zones { get; set; }

    internal MatchRoots? Roots { get; set; }
}
