namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the player has just been given.</summary>
public sealed class CommonRewardsShowPanelData
{
    public List<CommonItemData> rewardItems { get; } = [];

    /// <summary>For his first lessons.</summary>
    public bool isNewbieReward { get; set; }
}
