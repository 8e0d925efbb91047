using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The leaderboards, in front of the garage.</summary>
public sealed class RankingModule : BaseSubModule
{
    /// <summary>Which one is open, from 0; kept while the player looks at somebody's card.</summary>
    public int Board { get; set; }

    public override string GetModuleName() => nameof(RankingModule);

    // The hall has been left by now, and its panel closes first.
    public override void OnEnter() => Kernel.Inst.UI!.OpenPanel(PanelName.RankingPanel, GamingPeripheralSystem.GarageScene);

    public override void OnExit()
    {
        GamingPeripheralSystem.Instance.ActiveScene(GamingPeripheralSystem.MainScene);
        Kernel.Inst.UI!.ClosePanel(PanelName.RankingPanel);
    }
}
