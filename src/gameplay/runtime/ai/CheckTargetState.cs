using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.AI;

public sealed class CheckTargetState : ConditionTask
{
    public Parameter<CharacterState> state { get; set; } = new();

    /// <summary>A uid.</summary>
    public Parameter<int> target { get; set; } = new();

    protected override bool Check() => DataUtils.GetPlayer(target.Value)?.State == state.Value;
}
