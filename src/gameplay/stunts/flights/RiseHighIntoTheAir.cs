/*
 * Sums the flying time since take-off and requests a grade in mid-air, at the step that reaches
 * its threshold.
 */
namespace Vantorra.Logic.GoodGood;

/// <summary>A flight, graded by its time.</summary>
public sealed class RiseHighIntoTheAir : MultiplyScorer
{
    private float _timer;

    /// <summary>Seconds of each grade.</summary>
    public List<float> Seconds = [1.2f, 2, 3];

    public override void OnTakeOff() => _timer = 0;

    public override void OnUpdate(float dt)
    {
        int before = GradeOf(Seconds, _timer);
        // On the ground the sum stands still, so level equals before and no grade is repeated.
        _timer += System.IsFlying ? dt : 0;
        int level = GradeOf(Seconds, _timer);
        if (level > before)
        {
            RequestExecute(level);
        }
    }
}
