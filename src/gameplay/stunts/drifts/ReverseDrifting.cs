/*
 * Times a drift held with BrakeReverse above zero, requests a grade at the step that reaches its
 * threshold, and rests after the top one.
 */
namespace Vantorra.Logic.GoodGood;

/// <summary>Drifting with the brake or in reverse, graded by how long.</summary>
public sealed class ReverseDrifting : MultiplyScorer
{
    private float _timer;
    private float _pauseUntil;

    /// <summary>Seconds of each grade.</summary>
    public List<float> Seconds = [1.5f, 3, 4.5f];

    public float PauseSeconds = 10;

    public override void OnUpdate(float dt)
    {
        if (Now < _pauseUntil)
        {
            return;
        }

        int before = GradeOf(Seconds, _timer);
        // Unlike in Drifting, a single step without drift or brake clears the time, and so does a
        // null CarControl.
        _timer = System.IsDrifting && Car.CarControl?.BrakeReverse > 0 ? _timer + dt : 0;
        int level = GradeOf(Seconds, _timer);
        if (level > before)
        {
            RequestExecute(level);
        }

        if (level == Seconds.Count)
        {
            _pauseUntil = Now + PauseSeconds;
            _timer = 0;
        }
    }
}
