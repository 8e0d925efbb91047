/*
 * Sets Clock.TimeScale to Args1, whether the step is played or skipped, and notes the scale found
 * before so that Undo can put it back.
 */
using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Makes time run faster or slower.</summary>
public sealed class GBSetTimeScale(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly float _timeScale = Number(row.Args1);

    /// <summary>
    /// Null when there is nothing to restore; a second Undo then leaves the scale as it is.
    /// </summary>
    private float? _recordTimeScale;

    public override void Execute()
    {
        base.Execute();
        Set();
        Finish();
    }

    public override void Undo()
    {
        base.Undo();
        Clock.TimeScale = _recordTimeScale ?? Clock.TimeScale;
        _recordTimeScale = null;
    }

    public override GameTask Skip()
    {
        Set();
        return GameTask.Completed;
    }

    private void Set()
    {
        _recordTimeScale = Clock.TimeScale;
        Clock.TimeScale = _timeScale;
    }
}
