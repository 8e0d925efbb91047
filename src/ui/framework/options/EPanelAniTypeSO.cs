using Tovan.Engine;

namespace QaviFramework;

/// <summary>The animations to choose from when a panel opens or closes: the first entry is type 1.</summary>
public sealed class EPanelAniTypeSO : DataAsset
{
    public List<EPanelAniTypeConfig> types { get; set; } = [];
}
