using System.Numerics;

namespace Vantorra.Logic.GoodGood;

/// <summary>A flight, graded at its landing by how far it led over the ground.</summary>
public sealed class LongDistanceFlying : MultiplyScorer
{
    private Vector3? _startPos;
    private bool _isFlying;

    /// <summary>Metres of each grade.</summary>
    public List<float> Distances = [30, 50, 80];

    protected override void Begin() => (_startPos, _isFlying) = (null, false);

    public override void OnUpdate(float dt)
    {
        Vector3 position = Car.Transform.Position;
        if (System.IsFlying)
        {
            _isFlying = true;
            return;
        }

        if (_isFlying && _startPos is { } start)
        {
            RequestExecute(GradeOf(Distances, new Vector2(position.X - start.X, position.Z - start.Z).Length()));
        }

        (_startPos, _isFlying) = (position, false);
    }
}
