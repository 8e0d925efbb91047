using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.FreeRoam;

namespace Vantorra.Logic.GoodGood;

/// <summary>A goal, graded by how far the ball was shot, with a certain part of the car.</summary>
public sealed class LongDistanceGoal : MultiplyScorer
{
    /// <summary>The parts that count.</summary>
    public ContactAreaEnum contactArea = ContactAreaEnum.All;

    /// <summary>Metres of each grade.</summary>
    public List<float> Distances = [15, 25, 35];

    /// <summary>Radians a second that the car has to turn.</summary>
    public float angelSpeedMin;
    public float angelSpeedMax = float.PositiveInfinity;

    protected override void Begin() => ((ILifetime)this).Listen<LocalPlayerFootballScored>(OnLocalPlayerFootballScored);

    private void OnLocalPlayerFootballScored(LocalPlayerFootballScored goal)
    {
        float turning = goal.footballCtrl.lastLocalPlayerContactAngelSpeed.Length();
        if ((goal.footballCtrl.lastLocalPlayerContactArea & contactArea) != 0 && turning >= angelSpeedMin && turning <= angelSpeedMax)
        {
            RequestExecute(GradeOf(Distances, Vector3.Distance(goal.footballCtrl.lastContactPosition, goal.goalPoint)));
        }
    }
}
