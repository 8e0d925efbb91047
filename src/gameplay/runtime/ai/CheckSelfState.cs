using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Whether the computer driver is free, races, or is out.</summary>
public sealed class CheckSelfState : ConditionTask
{
    public Parameter<CharacterState> state { get; set; } = new();

    protected override bool Check() => DataUtils.GetPlayer(Blackboard.Get<int>("AiId"))?.State == state.Value;
}
