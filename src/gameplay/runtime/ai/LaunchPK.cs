using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Challenges a player.</summary>
public sealed class LaunchPK : ChooseTask
{
    /// <summary>A uid.</summary>
    public Parameter<int> target { get; set; } = new();

    protected override bool Choose()
    {
        GameLogicConnection.Inst?.RequestDuel(target.Value, AiId, null);
        return true;
    }
}
