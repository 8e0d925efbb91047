namespace Tovan.Vantorra.GamePlay;

/// <summary>A computer driver, steered by this client or another one.</summary>
public class AIPlayerView : ThirdPlayerView
{
    /// <summary>Names the behaviour tree.</summary>
    public int CurAIStrategyId { get; protected set; } = 21001;
}
