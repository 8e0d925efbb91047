/*
 * Ticks the children in order while each returns goesOnAfter, so Success makes a sequence and
 * Failure a selector; any other status ends the pass and is returned. The index in _running
 * carries the place from tick to tick, until the pass ends or Stop resets it.
 */
namespace Tovan.Engine.Behaviour;

/// <summary>A node that leads others. Conditions before the running child are asked in every tick, and a changed answer interrupts it.</summary>
internal abstract class Composite(TreeStatus goesOnAfter) : TreeNode
{
    private int _running;

    public List<TreeNode> Children { get; } = [];

    internal override TreeStatus Tick()
    {
        for (int i = 0; i < Children.Count; i++)
        {
            if (i < _running && !AsksAgain(Children[i]))
            {
                continue;
            }

            TreeStatus status = Children[i].Tick();
            if (status == goesOnAfter)
            {
                // An earlier child that is asked again must not move the mark, or the running
                // child would lose its place.
                _running += i == _running ? 1 : 0;
                continue;
            }

            // With _running at 2, a changed answer from child 0 stops child 2 before its index is
            // overwritten.
            if (i < _running)
            {
                Children[_running].Stop();
            }

            _running = status == TreeStatus.Running ? i : 0;
            return status;
        }

        _running = 0;
        return goesOnAfter;
    }

    internal override void Stop()
    {
        // Without children, index 0 does not exist.
        if (_running < Children.Count)
        {
            Children[_running].Stop();
        }

        _running = 0;
    }

    protected abstract bool AsksAgain(TreeNode earlier);
}
