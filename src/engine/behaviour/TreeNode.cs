namespace Tovan.Engine.Behaviour;

/// <summary>A part of a behaviour tree.</summary>
public abstract class TreeNode
{
    /// <summary>The tree that it belongs to, for its variables and its agent.</summary>
    public BehaviourTree Tree { get; internal set; } = null!;

    /// <summary>The object that runs the tree.</summary>
    public SceneObject Agent => Tree.Agent;

    public Blackboard Blackboard => Tree.Blackboard;

    internal abstract TreeStatus Tick();

    /// <summary>Ends what still runs; harmless otherwise.</summary>
    internal virtual void Stop()
    {
    }
}
