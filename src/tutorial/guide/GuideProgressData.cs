using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The progress that developers put an account back to.</summary>
public sealed class GuideProgressData : DataAsset
{
    public bool IsCompletedGuide { get; set; }

    public bool IsReceivedReward { get; set; }

    public bool CompletedEnforceMatch { get; set; }

    public int SavePointIndex { get; set; }
}
