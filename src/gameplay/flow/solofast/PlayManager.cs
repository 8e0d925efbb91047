namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>Neither duels nor stunts count here, and the result comes once, at the end.</summary>
public sealed class PlayManager : Solo.PlayManager
{
    public override bool CountsStunts => false;

    public override bool ShowsResultWhenOut => false;
}
