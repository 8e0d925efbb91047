namespace Tovan.Engine.Behaviour;

/// <summary>A question that is answered at once. Asked anew in every tick, it interrupts what runs behind it.</summary>
public abstract class ConditionTask : TreeNode
{
    /// <summary>Turns the answer round.</summary>
    public bool Not { get; set; }

    protected abstract bool Check();

    internal sealed override TreeStatus Tick()
    {
        try
        {
            return Check() != Not ? TreeStatus.Success : TreeStatus.Failure;
        }
        catch (Exception error)
        {
            Log.Exception(error, Agent);
            return TreeStatus.Failure;
        }
    }
}
