namespace Tovan.CoreDefines.Enums;

/// <summary>How a panel is cached, closed and found.</summary>
[Flags]
public enum EPanelOption
{
    None = 0,

    /// <summary>Holds other panels; queries can leave it out.</summary>
    Container = 1,

    ForeverCache = 2,
    TimeCache = 4,

    /// <summary>Refuses to close unless forced.</summary>
    DisClose = 8,

    /// <summary>Takes no part in the stacking rules.</summary>
    IgnoreBack = 16,
}
