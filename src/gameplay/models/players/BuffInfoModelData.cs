namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A power that a player has for a while.</summary>
public partial class BuffInfoModelData
{
    /// <summary>Whose car it works on; 0 when the server names nobody.</summary>
    public int Owner => Params.ListGet(0);

    protected override void LogicInit() => MarkFieldListener(ExpireTimestampMs);
}
