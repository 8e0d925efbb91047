using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The storm has caught the player.</summary>
public sealed class WeakGuide05_2 : ScriptableWeakGuide
{
    internal override bool IsTrue => IsInStorm;

    /// <summary>He is out of it: nothing is left to say.</summary>
    internal override void OnUntrue() => EndAsDone();

    protected override void Listen(ILifetime match) => match.Listen<bool>(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, _ => Execute());

    protected override void Point(bool isOn)
    {
        Show(Display?.MinimapHighlight, isOn);
        Show(Display?.TimeOutRectHighlight, isOn);
    }
}
