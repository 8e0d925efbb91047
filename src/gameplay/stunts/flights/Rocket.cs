namespace Vantorra.Logic.GoodGood;

/// <summary>A flight, graded by how high it leads over the place where it began.</summary>
public sealed class Rocket : MultiplyScorer
{
    private int _level;

    /// <summary>Metres of each grade.</summary>
    public List<float> Heights = [10, 15, 20];

    public override void OnTakeOff() => _level = 0;

    public override void OnUpdate(float dt)
    {
        int level = System is { IsFlying: true, TakeOff: { } start } ? GradeOf(Heights, Car.Transform.Position.Y - start.Y) : 0;
        if (level > _level)
        {
            _level = level;
            RequestExecute(level);
        }
    }
}
