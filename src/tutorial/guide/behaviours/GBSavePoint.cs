/*
 * Marks a place to return to: Execute finishes at once, while Undo and Skip put the car back at
 * the save point numbered in Args1.
 */
using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>From here the player begins again when something goes wrong.</summary>
public sealed class GBSavePoint(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>
    /// The cast drops any fraction.
    /// </summary>
    public int SavePointIndex { get; } = (int)Number(row.Args1);

    public override void Execute()
    {
        base.Execute();
        Finish();
    }

    public override void Undo()
    {
        base.Undo();
        Level?.ResetPlayerCarBySavePoint(SavePointIndex);
    }

    public override GameTask Skip()
    {
        Level?.ResetPlayerCarBySavePoint(SavePointIndex);
        return GameTask.Completed;
    }
}
