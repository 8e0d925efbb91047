namespace Tovan.Engine.Behaviour;

/// <summary>Runs a behaviour tree for its object, a tick each frame.</summary>
public sealed class BehaviourOwner : Component
{
    /// <summary>The owner's own copy; none before the first load.</summary>
    public BehaviourTree? Tree { get; private set; }

    public Blackboard? Blackboard => Tree ? Tree.Blackboard : null;

    public bool IsActive { get; private set; }

    /// <summary>Takes a fresh copy of a tree in place of the old one. Set its variables, then <see cref="Begin"/>.</summary>
    public BehaviourTree Load(BehaviourTree original)
    {
        Halt();
        Tree = original.Copy();
        Tree.Agent = SceneObject;
        return Tree;
    }

    public void Begin() => IsActive = Tree;

    /// <summary>Interrupts the running task.</summary>
    public void Halt()
    {
        if (IsActive)
        {
            IsActive = false;
            Tree!.Stop();
        }
    }

    protected override void OnFrame()
    {
        // From its top again when the whole tree has ended.
        if (IsActive)
        {
            Tree!.Tick();
        }
    }

    protected override void OnDestroyed() => Halt();
}
