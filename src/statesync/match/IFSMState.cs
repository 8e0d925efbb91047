namespace Tovan.StateSync;

/// <summary>One state of the match, entered when the replicated game state calls for it.</summary>
public interface IFSMState
{
    void SetFSMSystem(FSMSystem fsmSystem);

    void DoStateEnter(int lastState, int curState, long endTimestamp);

    void DoStateUpdate(float dt);

    void DoStateExit();

    void DoStateDestroy();

    void HandleTransition(string stateName);

    void SetStateName(string name);
}
