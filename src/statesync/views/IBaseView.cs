namespace Tovan.StateSync;

/// <summary>What the view manager calls on every view.</summary>
public interface IBaseView
{
    bool Shows(IBaseObject data);

    void OnStart();

    void OnUpdate(float dt);

    void OnFixedUpdate(float dt);

    void OnLateUpdate(float dt);

    void OnRemove();

    /// <summary>True the first time it is asked, never again.</summary>
    bool CheckStart();

    void OnGameStateChange(int lastState, int curState, long stateEndTimestamp);
}
