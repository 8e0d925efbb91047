using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>Where the name of a rival stands. It belongs to the object below his car.</summary>
public sealed class TutorialWayPointAI : Waypoint
{
    private TutorialAICar? _aiCar;

    protected override void OnCreated() => _aiCar = Transform.Parent?.Parent?.GetComponent<TutorialAICar>();

    protected override void OnFrame()
    {
        if (!TryMeasure(out float metres))
        {
            return;
        }

        CalculateUISize(metres);
        if (!UI && TryGetUI(out WaypointUI? label))
        {
            if (label is TutorialWayPointAIUI tag && _aiCar.OrNone() is { } rival)
            {
                tag.SetCarInfo(rival);
            }
            else
            {
                label.SetInfo();
            }
        }
    }
}
