using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>Over the goal of a lesson.</summary>
public sealed class Tutorial_WayPointUI_Destination : WaypointUI;
