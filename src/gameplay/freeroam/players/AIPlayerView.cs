namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A computer driver of free roam.</summary>
public sealed class AIPlayerView : GamePlay.AIPlayerView
{
    /// <summary>Nothing hurts here.</summary>
    protected override void LoadOtherPoisonDamage()
    {
    }
}
