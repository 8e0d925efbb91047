using System.Diagnostics;

namespace QaviFramework;

/// <summary>What changed on a red dot.</summary>
public enum ERedDotOSType
{
    /// <summary>Its count.</summary>
    Count = 0,

    /// <summary>Whether the player wants to see it.</summary>
    Tips = 1,
}

/// <summary>Where a change began.</summary>
public sealed record FirstRedDotChangeData(RedDotData ChangeData, int OriginalCount, int ChangeCount, bool ChangeTips);

/// <summary>One change of a red dot, for whoever wonders why it is lit.</summary>
public sealed class RedDotStack
{
    public int Id { get; set; }

    public DateTime DataTime { get; set; }

    public StackTrace? StackTrace { get; set; }

    public ERedDotOSType RedDotOSType { get; set; }

    public int OriginalCount { get; set; }

    public int ChangeCount { get; set; }

    public bool ChangeTips { get; set; }

    public FirstRedDotChangeData? FirstData { get; set; }
}
