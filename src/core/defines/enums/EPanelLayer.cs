namespace Tovan.CoreDefines.Enums;

/// <summary>Where a panel lies, from front to back.</summary>
public enum EPanelLayer
{
    Top = 0,
    Tips = 1,
    Popup = 2,
    Panel = 3,
    Scene = 4,
    Bottom = 5,

    /// <summary>Closed panels kept for reuse.</summary>
    Cache = 6,

    Count = 7,

    /// <summary>In queries: all layers.</summary>
    Any = 8,
}
