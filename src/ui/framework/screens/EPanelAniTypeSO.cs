using Tovan.Engine;

namespace QaviFramework;

/// <summary>The ways for panels to come, or to go. The first one has the number 1; 0 is none of them.</summary>
public sealed class EPanelAniTypeSO : DataAsset
{
    public List<EPanelAniTypeConfig> types { get; set; } = [];
}
