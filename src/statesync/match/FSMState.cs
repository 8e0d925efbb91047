namespace Tovan.StateSync;

/// <summary>The base of the match's states: it knows its machine, its name and when it ends.</summary>
public class FSMState : IFSMState
{
    protected FSMSystem _fsmSystem = null!;

    /// <summary>Server time in milliseconds.</summary>
    protected long _stateEndTimestamp;

    protected string _stateName = "";

    public void SetFSMSystem(FSMSystem fsmSystem) => _fsmSystem = fsmSystem;

    public void HandleTransition(string stateName) => _fsmSystem.HandleTransition(stateName);

    public void SetStateName(string name) => _stateName = name;

    public virtual void DoStateEnter(int lastState, int curState, long endTimestamp) => _stateEndTimestamp = endTimestamp;

    public virtual void DoStateUpdate(float dt)
    {
    }

    public virtual void DoStateExit()
    {
    }

    public virtual void DoStateDestroy()
    {
    }
}
