namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the player has just been given.</summary>
public sealed class CommonRewardsShowPanelData
{
    public List<CommonItemData> rewardItems { get; } = [];

    /// <summary>For his first lessons.</summary>
    public bool isNewbieReward { get; set; }

    internal static CommonRewardsShowPanelData Of(IEnumerable<VantorraV2.Http.PeripheralSystem.Global.Reward> rewards)
    {
        CommonRewardsShowPanelData data = new();
        data.rewardItems.AddRange(rewards.Select(static reward => new CommonItemData { ID = reward.ItemId, Num = reward.Num }));
        return data;
    }
}
