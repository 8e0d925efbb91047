using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A rank's badge and its name.</summary>
public sealed class RankLevelLabel : Component
{
    private readonly RankLevelItem _rankLevelIcon = new();
    private Text _rankLevelText = null!;

    public void SetData(int rankID)
    {
        _rankLevelText.Value = UIUtils.GetRankLevelName(rankID);
        _rankLevelIcon.UpdateData(rankID);
    }

    protected override void OnCreated()
    {
        RankLabelParts parts = new(Transform);
        _rankLevelText = parts.rankLevelText;
        _rankLevelIcon.SetRefrence(parts.RankLevelItem.Root);
    }
}
