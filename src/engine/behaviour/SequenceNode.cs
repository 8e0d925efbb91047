namespace Tovan.Engine.Behaviour;

/// <summary>One after the other until one fails.</summary>
internal sealed class SequenceNode() : Composite(TreeStatus.Success)
{
    protected override bool AsksAgain(TreeNode earlier) => earlier is ConditionTask;
}
