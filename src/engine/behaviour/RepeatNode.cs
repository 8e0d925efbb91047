namespace Tovan.Engine.Behaviour;

/// <summary>Begins its child again each time it ends, for ever or a number of times.</summary>
internal sealed class RepeatNode(TreeNode child, int times) : TreeNode
{
    private int _done;

    /// <summary>One round a tick at most, so that a child that ends at once cannot hang the frame.</summary>
    internal override TreeStatus Tick()
    {
        if (child.Tick() == TreeStatus.Running || ++_done < times || times <= 0)
        {
            return TreeStatus.Running;
        }

        _done = 0;
        return TreeStatus.Success;
    }

    internal override void Stop()
    {
        _done = 0;
        child.Stop();
    }
}
