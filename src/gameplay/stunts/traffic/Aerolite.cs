using Tovan.Core;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>A fast landing amid things that break, graded by how many.</summary>
public sealed class Aerolite : MultiplyScorer
{
    private readonly Queue<float> _timeQueue = [];
    private float _countdown;
    private float _fastest;
    private int _sumCnt;

    /// <summary>How many things make each grade.</summary>
    public List<float> Things = [1, 5, 10];

    // Seconds around the landing; those after it are counted on the ground.
    public float Before = 1;
    public float After = 3;

    public float SpeedKmh = 100;

    protected override void Begin()
    {
        _timeQueue.Clear();
        _countdown = 0;
        this.Listen<AssessmentEvent>(On);
        this.Listen<EventLanding>(_ => OnLanding());
    }

    public override void OnUpdate(float dt)
    {
        // A hard landing costs speed at once: what counts is how fast the car came.
        _fastest = MathF.Max(Car.SpeedInHour, _fastest - (dt * 400));
        if (_countdown > 0 && Car.VehicleIsGrounded)
        {
            _countdown -= dt;
            if (_countdown <= 0)
            {
                RequestExecute(GradeOf(Things, _sumCnt));
            }
        }
    }

    private void On(AssessmentEvent e)
    {
        if (e.Type == AssessmentType.Wreckage)
        {
            _timeQueue.Enqueue(Now);
            _sumCnt++;
        }
    }

    private void OnLanding()
    {
        while (_timeQueue.TryPeek(out float oldest) && Now - oldest > Before)
        {
            _timeQueue.Dequeue();
        }

        bool isCounting = _countdown > 0;
        if (isCounting || _fastest >= SpeedKmh)
        {
            _sumCnt = isCounting ? _sumCnt : _timeQueue.Count;
            _countdown = After;
        }
    }
}
