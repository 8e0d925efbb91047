using Tovan.Engine;

namespace QaviFramework;

/// <summary>One animation: its label and the state that plays it.</summary>
[ContentRecord]
public sealed class EPanelAniTypeConfig
{
    public string name { get; set; } = "";

    public string aniClipName { get; set; } = "";
}
