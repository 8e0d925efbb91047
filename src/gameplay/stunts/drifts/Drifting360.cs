using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>A slide on all wheels in which the car turns right round.</summary>
public sealed class Drifting360 : MultiplyScorer
{
    private readonly TurnCounter _turn = new();
    private bool _isRecording;
    private float _timer;
    private float _pauseUntil;

    /// <summary>Degrees of each grade.</summary>
    public List<float> Degrees = [360, 540, 720];

    /// <summary>Seconds after the beginning of the slide at which the turn is judged.</summary>
    public float RecordSeconds = 3;

    public float PauseSeconds = 5;

    public override void OnUpdate(float dt)
    {
        if (Now < _pauseUntil)
        {
            return;
        }

        float heading = Car.Transform.EulerAngles.Y;
        if (!_isRecording)
        {
            if (SlidesOnAllWheels())
            {
                _isRecording = true;
                _timer = 0;
                _turn.Begin(heading);
            }

            return;
        }

        _timer += dt;
        _turn.Add(heading);
        if (_timer > RecordSeconds)
        {
            _isRecording = false;
            _pauseUntil = Now + PauseSeconds;
            RequestExecute(GradeOf(Degrees, MathF.Abs(_turn.Degrees)));
        }
    }

    private bool SlidesOnAllWheels()
    {
        foreach (Wheel wheel in Car.Wheels)
        {
            if (!wheel.HasSideSlip)
            {
                return false;
            }
        }

        return true;
    }
}
