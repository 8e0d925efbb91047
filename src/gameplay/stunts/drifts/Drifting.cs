/*
 * Adds up drifting time without brake or reverse and requests a grade as each threshold is
 * reached. A short break holds the total instead of clearing it, and the top grade starts a pause.
 */
namespace Vantorra.Logic.GoodGood;

/// <summary>A drift, graded by how long it lasts.</summary>
public sealed class Drifting : MultiplyScorer
{
    private float _duration;
    private float _interruption;
    private float _pauseUntil;
    private int _level;

    /// <summary>Seconds of each grade.</summary>
    public List<float> Seconds = [0.8f, 2, 3.5f];

    public float PauseSeconds = 5;

    /// <summary>Shorter breaks do not count.</summary>
    public float LongestBreak = 0.2f;

    public override void OnUpdate(float dt)
    {
        if (Now < _pauseUntil)
        {
            return;
        }

        // A null CarControl also makes this comparison true, so such a step counts as a break.
        if (!System.IsDrifting || Car.CarControl?.BrakeReverse != 0)
        {
            _interruption += dt;
            // After 0.5 s of drift, a break of 0.1 s leaves 0.3 s to the first grade; one of 0.2 s
            // starts again from zero.
            if (_interruption >= LongestBreak)
            {
                _duration = _level = 0;
            }

            return;
        }

        _interruption = 0;
        _duration += dt;
        int level = GradeOf(Seconds, _duration);
        if (level > _level)
        {
            _level = level;
            RequestExecute(level);
        }

        if (level == Seconds.Count)
        {
            _pauseUntil = Now + PauseSeconds;
            _duration = _level = 0;
        }
    }
}
