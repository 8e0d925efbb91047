using Tovan.Core;

namespace Vantorra.Logic.GoodGood;

/// <summary>Good landings in a row, graded by how many follow the first.</summary>
public sealed class FrogJump : MultiplyScorer
{
    private float _endTime = float.MinValue;
    private int _sumCnt;

    /// <summary>How many landings follow the first, for each grade.</summary>
    public List<float> Landings = [1, 3, 5];

    /// <summary>Seconds between two landings.</summary>
    public float LongestGap = 3;

    protected override void Begin() => this.Listen<EventLanding>(OnLanding);

    private void OnLanding(EventLanding landing)
    {
        _sumCnt = landing.lv > 0 && Now < _endTime ? _sumCnt + 1 : 0;
        _endTime = landing.lv > 0 ? Now + LongestGap : float.MinValue;
        RequestExecute(GradeOf(Landings, _sumCnt));
    }
}
