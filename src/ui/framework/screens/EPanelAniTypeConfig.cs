using Tovan.Engine;

namespace QaviFramework;

/// <summary>One way for panels to come or go.</summary>
[ContentRecord]
public sealed class EPanelAniTypeConfig
{
    /// <summary>For people.</summary>
    public string name { get; set; } = "";

    /// <summary>The state that the panel's animator plays.</summary>
    public string aniClipName { get; set; } = "";
}
