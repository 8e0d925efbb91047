using System.Globalization;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A row of the board of ranks.</summary>
public sealed class RankedItem : RankingItemBase
{
    private RankLevelLabel _rankLevelLabel = null!;

    public override void SetData(int index, RankingUserInfo data, bool showSelf)
    {
        base.SetData(index, data, showSelf);
        _rankLevelLabel.SetData(data.RankingLevel?.Level ?? 0);
    }

    protected override string ScoreOf(RankingUserInfo data) => (data.RankingLevel?.Score ?? 0).ToString(CultureInfo.InvariantCulture);

    protected override void OnCreated()
    {
        base.OnCreated();
        _rankLevelLabel = Parts.Rank.Root.SceneObject.GetOrAddComponent<RankLevelLabel>();
    }
}
