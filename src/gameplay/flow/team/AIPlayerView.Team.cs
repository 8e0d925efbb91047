using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>A computer driver in a team.</summary>
public sealed class AIPlayerView : GamePlay.AIPlayerView
{
    private const int TeamStrategy = 22001;

    public override void OnInit(PlayerModelData? data)
    {
        base.OnInit(data);
        CurAIStrategyId = TeamStrategy;
    }
}
