namespace Tovan.StateSync;

/// <summary>States under names; the replicated game state forces the machine from one to the next.</summary>
public sealed class FSMSystem
{
    private readonly Dictionary<IFSMState, Dictionary<string, IFSMState>> _transitions = [];
    private readonly OrderedDictionary<string, IFSMState> _allStates = [];
    private IFSMState? _currentState;

    /// <summary>A name that is taken keeps its first state.</summary>
    public void RegisterState(string name, IFSMState state)
    {
        if (_allStates.TryAdd(name, state))
        {
            state.SetFSMSystem(this);
            state.SetStateName(name);
        }
    }

    public void UnregisterState(string name) => _allStates.Remove(name);

    public void Start(IFSMState start, int lastState, int curState, long endTime)
    {
        start.SetFSMSystem(this);
        _currentState = start;
        start.DoStateEnter(lastState, curState, endTime);
    }

    /// <summary>Leaves the current state and enters the named one, also when they are the same.</summary>
    public void ForceTransition(string name, int lastState, int curState, long endTime)
    {
        if (_allStates.TryGetValue(name, out IFSMState? next))
        {
            Enter(next, lastState, curState, endTime);
        }
    }

    public void AddTransition(string name, IFSMState from, IFSMState to)
    {
        to.SetFSMSystem(this);
        if (!_transitions.TryGetValue(from, out Dictionary<string, IFSMState>? ways))
        {
            _transitions[from] = ways = [];
        }

        ways[name] = to;
    }

    public void RemoveTransition(string name, IFSMState from)
    {
        if (_transitions.TryGetValue(from, out Dictionary<string, IFSMState>? ways))
        {
            ways.Remove(name);
        }
    }

    public void HandleTransition(string nextName)
    {
        if (_currentState is not null && _transitions.TryGetValue(_currentState, out Dictionary<string, IFSMState>? ways)
            && ways.TryGetValue(nextName, out IFSMState? next))
        {
            Enter(next, 0, 0, 0);
        }
    }

    public void Update(float dt) => _currentState?.DoStateUpdate(dt);

    /// <summary>Forgets the declared transitions; states stay.</summary>
    public void Clear() => _transitions.Clear();

    public void Destroy()
    {
        foreach (IFSMState state in _allStates.Values)
        {
            state.DoStateDestroy();
        }
    }

    private void Enter(IFSMState next, int lastState, int curState, long endTime)
    {
        _currentState?.DoStateExit();

        // Current before its entry runs: an entry that moves the machine on must not be overruled by its own return.
        _currentState = next;
        next.DoStateEnter(lastState, curState, endTime);
    }
}
