namespace Vantorra.Logic.GoodGood;

/// <summary>A flight, graded by how high it leads over the place where it began.</summary>
public sealed class Rocket : MultiplyScorer
{
    private float _startHeight;
    private int _level;

    /// <summary>Metres of each grade.</summary>
    public List<float> Heights = [10, 15, 20];

    protected override void Begin() => _startHeight = float.MaxValue; // who is put into the air has not taken off

    public override void OnUpdate(float dt)
    {
        float height = Car.Transform.Position.Y;
        if (!System.IsFlying)
        {
            _startHeight = height;
            _level = 0;
            return;
        }

        int level = GradeOf(Heights, height - _startHeight);
        if (level > _level)
        {
            _level = level;
            RequestExecute(level);
        }
    }
}
