namespace Tovan.Engine;

/// <summary>What parts of the layer do in one phase, in a fixed order.</summary>
/// <remarks>Classes hook themselves in when they are first used, which may be on any thread.</remarks>
internal sealed class PhaseHooks
{
    private readonly Lock _changing = new();

    // Replaced as a whole on change, so that a hook may add or remove hooks.
    private volatile (int Order, Action Action)[] _hooks = [];

    public void Add(Action action, int order)
    {
        lock (_changing)
        {
            int at = _hooks.Length;
            while (at > 0 && _hooks[at - 1].Order > order)
            {
                at--;
            }

            _hooks = [.. _hooks[..at], (order, action), .. _hooks[at..]];
        }
    }

    public void Remove(Action action)
    {
        lock (_changing)
        {
            int at = Array.FindIndex(_hooks, h => h.Action == action);
            if (at >= 0)
            {
                _hooks = [.. _hooks[..at], .. _hooks[(at + 1)..]];
            }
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
