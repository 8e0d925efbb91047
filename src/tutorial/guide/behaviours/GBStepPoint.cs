using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>A new stage of the lessons: other borders, and a line in the statistics.</summary>
public sealed class GBStepPoint(GuideBehaviorInfo row) : GuideBehavior(row)
{
    public int StepPointIndex { get; } = (int)Number(row.Args1);

    public override void Execute()
    {
        base.Execute();
        Level?.ChangeColStateByStep(StepPointIndex);
        Finish();
    }

    public override GameTask Skip()
    {
        Level?.ChangeColStateByStep(StepPointIndex);
        return GameTask.Completed;
    }
}
