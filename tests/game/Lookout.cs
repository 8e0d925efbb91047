using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Engine.Terrain;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Sees from afar where one gets through: round houses and rocks, not against them.</summary>
internal sealed class Lookout
{
    private const double SecondsBetweenLooks = 1;

    private Land? _land;
    private GroundWays? _ways;
    private List<Vector3> _way = [];
    private double _lookedAt = double.MinValue;

    /// <summary>What to steer for now, on the way to an aim.</summary>
    /// <param name="reach">Metres ahead.</param>
    public Vector3 Towards(Vector3 aim, Vector3 here, float reach, double seconds)
    {
        const float Near = 20;
        if (PathFinder.Current?.Land is not { } land || Vectors.Flat(aim - here).Length() < Near)
        {
            return aim;
        }

        if (land != _land)
        {
            (_land, _ways) = (land, new GroundWays(land));
        }

        if (seconds - _lookedAt > SecondsBetweenLooks)
        {
            _lookedAt = seconds;
            _way = _ways!.Find(here, aim) ?? [];
        }

        int nearest = 0;
        for (int i = 1; i < _way.Count; i++)
        {
            nearest = Vectors.Flat(_way[i] - here).Length() < Vectors.Flat(_way[nearest] - here).Length() ? i : nearest;
        }

        int next = _way.FindIndex(nearest, point => Vectors.Flat(point - here).Length() > reach);
        return next < 0 ? aim : _way[next];
    }
}
