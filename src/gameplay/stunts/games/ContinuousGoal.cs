using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.FreeRoam;

namespace Vantorra.Logic.GoodGood;

/// <summary>Goals in quick succession: the second is the plain grade.</summary>
public sealed class ContinuousGoal : MultiplyScorer
{
    private int _currentCount;
    private float _lastGoalTime;

    /// <summary>Seconds from one goal to the next.</summary>
    public float time = 20;

    protected override void Begin()
    {
        _currentCount = 0;
        ((ILifetime)this).Listen<LocalPlayerFootballScored>(_ =>
        {
            if (System.scoring)
            {
                _currentCount = _currentCount > 0 && Now - _lastGoalTime < time ? _currentCount + 1 : 1;
                _lastGoalTime = Now;
                RequestExecute(Math.Min(_currentCount - 1, Keys.Count));
            }
        });
    }
}
