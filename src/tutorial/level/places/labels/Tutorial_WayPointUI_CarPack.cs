using Tovan.Core.Extends;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>Over a pack of the lessons: how good its car is.</summary>
public sealed class Tutorial_WayPointUI_CarPack : WaypointUI_CarPack
{
    public override void SetInfo()
    {
        base.SetInfo();
        titleText?.Transform.Parent.SetActive(false);
    }
}
