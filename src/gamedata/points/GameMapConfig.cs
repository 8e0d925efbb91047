namespace Tovan.Vantorra.Config;

/// <summary>What lies where on one map. A part without a file is null.</summary>
public sealed class GameMapConfig
{
    public PositionConfig? CarPack;
    public PositionConfig? Neutral;
    public PositionConfig? Shop;
    public PositionConfig? Born;
    public BornABConfig? BornAB;
    public CarPackPOIConfig? CarPackPOI;
    public NeutralPOIConfig? NeutralPOI;
    public ShopBornPoints? ShopBornPoints;
    public RewardPoints? RewardPoints;
}
