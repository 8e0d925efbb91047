namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>Neither duels nor stunts count here.</summary>
public sealed class PlayManager : Solo.PlayManager
{
    public override bool CountsStunts => false;
}
