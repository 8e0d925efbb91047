using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Drives the dispatcher through frames, late phases and physics steps.</summary>
public sealed class AlphaTimeEngine : Component
{
    private bool _hasStarted;

    [Transient]
    public ITimeMachine? TimeMachine { get; private set; }

    public void SetTimeMachine(ITimeMachine? timeMachine)
    {
        TimeMachine = timeMachine;
        if (_hasStarted)
        {
            timeMachine?.StartFrameLogicTimer();
        }
    }

    protected override void OnStarted()
    {
        _hasStarted = true;
        TimeMachine?.StartFrameLogicTimer();
    }

    // Above 50 frames a second many frames have no physics step, and their work starts with the loads of this phase.
    protected override void OnEnabled() => FrameLoop.AddHook(FramePhase.FrameBegin, MarkFrameStart, int.MinValue);

    protected override void OnDisabled() => FrameLoop.RemoveHook(FramePhase.FrameBegin, MarkFrameStart);

    protected override void OnFrame()
    {
        if (TimeMachine is not { } machine)
        {
            return;
        }

        machine.OnUpdate(Clock.DeltaTime);
        machine.OnTimerUpdate(Clock.DeltaTime);
    }

    protected override void OnLateFrame() => TimeMachine?.OnLateUpdate(Clock.DeltaTime);

    protected override void OnPhysicsStep()
    {
        TimeMachine?.SetFrameStartTime();
        TimeMachine?.OnFixedUpdate(Clock.FixedStep);
    }

    private void MarkFrameStart() => TimeMachine?.SetFrameStartTime();
}
