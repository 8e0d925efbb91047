using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The next circle will not have the player in it.</summary>
public sealed class WeakGuide05_1 : ScriptableWeakGuide
{
    protected override void Listen(ILifetime match)
    {
        match.Listen<GamingLocalPlayerNextCircleUnsafe>(_ => ExecuteWhenFree());
        match.Listen<GamingLocalPlayerNextCircleSafe>(_ => EndAsDone());
    }

    protected override void Point(bool isOn) => Show(Display?.MinimapHighlight, isOn);
}
