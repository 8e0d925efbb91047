using System.Numerics;
using Tovan.Core;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <param name="goalPoint">Where the ball was when it counted.</param>
public readonly record struct LocalPlayerFootballScored(Vector3 goalPoint, SimpleFootballGoal goal, FootballCtrl footballCtrl) : IEvent;
