namespace Tovan.Vantorra.GamePlay;

/// <summary>A computer driver, steered by this client or another one.</summary>
public class AIPlayerView : OtherPlayerView
{
    /// <summary>Names the behaviour tree.</summary>
    public int CurAIStrategyId { get; protected set; } = 21001;

    public override string CarName => $"AI_{Team()}_{Uid()}_{Data().CarId}";
}
