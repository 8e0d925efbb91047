using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The next circle will not have the player in it.</summary>
public sealed class WeakGuide05_1 : ScriptableWeakGuide
{
    /// <summary>Whom the storm has caught already, that is told.</summary>
    internal override bool IsTrue => SafeAreaCircleLinesCtrl.Instance?.IsSelfOutsideNext == true && !IsInStorm;

    /// <summary>He has moved, unless the circle was faster.</summary>
    internal override void OnUntrue()
    {
        if (IsInStorm)
        {
            EndAction(success: false);
        }
        else
        {
            EndAsDone();
        }
    }

    protected override void Listen(ILifetime match) => match.Listen<GamingLocalPlayerNextCircleUnsafe>(_ => Execute());

    protected override void Point(bool isOn) => Show(Display?.MinimapHighlight, isOn);
}
