using Tovan.Core;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Smashing one thing after the other.</summary>
public sealed class Destruction : MultiplyScorer
{
    private float _lastTime = float.MinValue;
    private float _pauseUntil;
    private int _sumCnt;

    /// <summary>How many things make each grade.</summary>
    public List<float> Things = [1, 5, 10];

    /// <summary>Seconds between two things; what breaks all at once counts once.</summary>
    public float LongestGap = 3;
    public float ShortestGap = 0.2f;

    public float PauseSeconds = 5;

    protected override void Begin() => this.Listen<AssessmentEvent>(On);

    private void On(AssessmentEvent e)
    {
        if (e.Type != AssessmentType.Wreckage || Now < _pauseUntil || Now - _lastTime < ShortestGap)
        {
            return;
        }

        _sumCnt = Now - _lastTime < LongestGap ? _sumCnt + 1 : 1;
        _lastTime = Now;
        int level = Things.IndexOf(_sumCnt) + 1;
        RequestExecute(level);
        if (level == Things.Count)
        {
            _sumCnt = 0;
            _pauseUntil = Now + PauseSeconds;
        }
    }
}
