namespace Tovan.Engine.Behaviour;

/// <summary>The first that does not fail. Those before the running one get their chance again in every tick.</summary>
internal sealed class SelectorNode() : Composite(TreeStatus.Failure)
{
    protected override bool AsksAgain(TreeNode earlier) => earlier is ConditionTask || (earlier is SequenceNode { Children: [ConditionTask, ..] });
}
