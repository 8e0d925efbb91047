/*
 * Supplies fixed string keys, so that the code that writes a guide value and the code that reads
 * it agree on its name.
 */
namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The keys of what the newbie guide remembers for a player.</summary>
public static class CustomDataKey
{
    public const string DataCompletedGuide = "Guide_Completed";
    public const string DataPassedOver = "Guide_PassedOver";
    public const string DataReceivedReward = "Guide_GetReward";
    public const string DataSavePointID = "Guide_SaveID";
    public const string DataEnforceMatched = "Guide_Matched";
    public const string DataMatchTip = "MatchTip";
    public const string DataGuideTip = "GuideTip";
    /// <summary>
    /// This key and the next are their own identifiers, so renaming the constant changes the stored
    /// key.
    /// </summary>
    public const string InGameCarGuideIsDone = nameof(InGameCarGuideIsDone);
    public const string ShowNewModeGuide = nameof(ShowNewModeGuide);
}
