using cfg;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A large badge that stands still.</summary>
public sealed class RankLevelItemNoAniBig : RankLevelItem
{
    protected override bool HasArc => true;

    protected override string GetStarImg(RankLevelInfo row) => row.StarPath;

    protected override void SetconImg(RankLevelInfo row) => ShowShield(row.BigiconPath);
}
