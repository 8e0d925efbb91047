using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Shows or hides parts of the display.</summary>
public sealed class GBChangeBtnsActive(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly string[] _btnNames = SplitByEnterOrSpace(row.Args1);
    private readonly bool _vis = Flag(row.Args2);

    public override void Execute()
    {
        base.Execute();
        Set(_vis);
        Finish();
    }

    public override void Undo()
    {
        base.Undo();
        Set(!_vis);
    }

    public override GameTask Skip()
    {
        Set(_vis);
        return GameTask.Completed;
    }

    private void Set(bool isShown)
    {
        foreach (string name in _btnNames)
        {
            if (FindUIBySpecialPath(name) is { } part)
            {
                part.SceneObject.SetActive(isShown);
            }
            else if (name != "")
            {
                Kernel.Log.Error($"Guide {SelfID}: there is no '{name}'.");
            }
        }
    }
}
