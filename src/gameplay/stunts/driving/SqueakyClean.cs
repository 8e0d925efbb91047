namespace Vantorra.Logic.GoodGood;

/// <summary>Driving fast without touching anything, graded by how long.</summary>
public sealed class SqueakyClean : MultiplyScorer
{
    private float _timer;

    /// <summary>Seconds of each grade; after the last one it begins anew.</summary>
    public List<float> Seconds = [10, 20, 30];

    public float SpeedKmh = 120;

    public override void OnUpdate(float dt)
    {
        int before = GradeOf(Seconds, _timer);
        _timer = Car.SpeedInHour >= SpeedKmh && !Car.bodyCollision ? _timer + dt : 0;
        int level = GradeOf(Seconds, _timer);
        if (level > before)
        {
            RequestExecute(level);
        }

        if (level == Seconds.Count)
        {
            _timer = 0;
        }
    }
}
