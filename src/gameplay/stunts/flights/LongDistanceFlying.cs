using System.Numerics;

namespace Vantorra.Logic.GoodGood;

/// <summary>A flight, graded at its landing by how far it led over the ground.</summary>
public sealed class LongDistanceFlying : MultiplyScorer
{
    /// <summary>Metres of each grade.</summary>
    public List<float> Distances = [30, 50, 80];

    public override void OnUpdate(float dt)
    {
        if (System is { HasLanded: true, TakeOff: { } start })
        {
            Vector3 end = Car.Transform.Position;
            RequestExecute(GradeOf(Distances, new Vector2(end.X - start.X, end.Z - start.Z).Length()));
        }
    }
}
