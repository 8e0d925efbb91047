namespace Tovan.Engine;

/// <summary>What parts of the layer do in one phase, in a fixed order.</summary>
internal sealed class PhaseHooks
{
    // Replaced as a whole on change, so that a hook may add or remove hooks.
    private (int Order, Action Action)[] _hooks = [];

    public void Add(Action action, int order)
    {
        int at = _hooks.Length;
        while (at > 0 && _hooks[at - 1].Order > order)
        {
            at--;
        }

        _hooks = [.. _hooks[..at], (order, action), .. _hooks[at..]];
    }

    public void Remove(Action action)
    {
        int at = Array.FindIndex(_hooks, h => h.Action == action);
        if (at >= 0)
        {
            _hooks = [.. _hooks[..at], .. _hooks[(at + 1)..]];
        }
    }

    public void Run()
    {
        foreach ((_, Action action) in _hooks)
        {
            Guard.Run(action);
        }
    }
}
