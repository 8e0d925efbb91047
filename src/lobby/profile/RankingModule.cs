namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The leaderboards.</summary>
public sealed class RankingModule : BaseSubModule
{
    public override string GetModuleName() => nameof(RankingModule);
}
