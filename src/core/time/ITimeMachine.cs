namespace Tovan.Core;

/// <summary>Gives time to game logic that is no component: callbacks for each frame and physics step, and repeating timers. Higher orders run first.</summary>
/// <remarks>A callback is known by its method and object, so it can be removed with a newly made delegate of the same two. Without a callback there is no ticket.</remarks>
public interface ITimeMachine
{
    /// <summary>The callback gets the frame's seconds.</summary>
    ITimeTicket? RegisterUpdate(Action<float>? updateAction, int order = 0);

    void RemoveUpdate(Action<float>? updateAction);

    void RemoveUpdate(int actionId);

    ITimeTicket? RegisterLateUpdate(Action<float>? lateUpdateAction, int order = 0);

    void RemoveLateUpdate(Action<float>? lateUpdateAction);

    void RemoveLateUpdate(int actionId);

    /// <summary>The callback gets the seconds of a physics step.</summary>
    ITimeTicket? RegisterFixedUpdate(Action<float>? fixedUpdateAction, int order = 0);

    void RemoveFixedUpdate(Action<float>? fixedUpdateAction);

    void RemoveFixedUpdate(int actionId);

    void OnUpdate(float dt);

    void OnLateUpdate(float dt);

    void OnFixedUpdate(float dt);

    /// <summary>100 ns ticks since the current frame's logic began.</summary>
    long CurrentFrameElapsedTimeTicks { get; }

    void StartFrameLogicTimer();

    /// <summary>Marks the start of the frame's logic, once a frame.</summary>
    void SetFrameStartTime();

    void FrameTimingEnd();

    /// <summary>The callback gets the 100 ns ticks that the frame's logic took.</summary>
    ITimeTicket? RegisterOmegaLateUpdate(Action<long>? action, int order = 0);

    void RemoveOmegaLateUpdate(Action<long>? action);

    void RemoveOmegaLateUpdate(int actionId);

    void OnOmegaLateUpdate(long elapsedTicks);

    /// <summary>The callback gets the number of the firing, 1 for the first. Below 0 repeats mean for ever.</summary>
    ITimeTicket? RegisterTimer(Action<int>? timerAction, float intervalS, int repeats = -1, int order = 0);

    void RemoveTimer(Action<int>? timerAction);

    void RemoveTimer(int actionId);

    void OnTimerUpdate(float dt);
}
