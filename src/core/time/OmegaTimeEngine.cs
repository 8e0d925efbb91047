using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Tells the dispatcher, after all late work, how long the frame's logic took.</summary>
[CallbackOrder(Late = int.MaxValue)]
public sealed class OmegaTimeEngine : Component
{
    [Transient]
    public ITimeMachine? TimeMachine { get; private set; }

    public void SetTimeMachine(ITimeMachine? timeMachine) => TimeMachine = timeMachine;

    protected override void OnLateFrame()
    {
        if (TimeMachine is { } machine)
        {
            machine.FrameTimingEnd();
            machine.OnOmegaLateUpdate(Clock.IsStepped ? 0 : machine.CurrentFrameElapsedTimeTicks);
        }
    }
}
