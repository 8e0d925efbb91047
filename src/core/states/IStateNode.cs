namespace Tovan.Core;

/// <summary>One state of a machine.</summary>
public interface IStateNode
{
    void OnCreate(IStateMachine machine);

    void OnEnter();

    void OnUpdate();

    void OnExit();
}
