using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Where a friend has come along, and the road that he is going to take: whoever drives there gets through as he does.</summary>
internal sealed class FriendsWay
{
    /// <summary>The friend's place at each look, the latest last.</summary>
    private readonly List<Vector3> _track = [];
    private readonly List<Vector3> _points = [];

    /// <summary>For a driver at the place of the last look; too short when he is elsewhere.</summary>
    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>Metres that the friend has come from one look to the next where that driver is now; 0 where he has not been yet.</summary>
    public float Step { get; private set; }

    /// <summary>It leads on before the friend.</summary>
    public bool IsOnRoad { get; private set; }

    /// <summary>Nobody can come after him there.</summary>
    public void Forget() => _track.Clear();

    /// <summary>To be called at equal times.</summary>
    public void Look(Body friend, Vector3 here)
    {
        Remember(friend.Position);
        _points.Clear();
        Vector3 ahead = Vectors.Normalise(Vectors.Flat(CarUtil.VelocityOf(friend)));
        int at = Vector3.Dot(here - friend.Position, ahead) < 0 ? FindTrack(here) : -1;
        Step = at < 0 ? 0 : Drivers.Distance(_track[at], _track[at + 1]);
        if (at >= 0)
        {
            _points.AddRange(_track[at..]);
        }

        IsOnRoad = PathFinder.Current is { Land: { } land } ground && IsRoad(land, friend.Position) && (at >= 0 || IsRoad(land, here)) && AddRoad(land, ground, friend.Position, ahead);
    }

    private static bool IsRoad(Land land, Vector3 place)
    {
        const float Verge = 3;
        RoadPoint road = land.Roads.Nearest(place.X, place.Z);
        return road.Distance < MathF.Abs(road.HalfWidth) + Verge;
    }

    private void Remember(Vector3 place)
    {
        const float Apart = 4;
        const float Jump = 60;
        const int Longest = 200;
        if (_track.Count > 0 && Drivers.Distance(_track[^1], place) > Jump)
        {
            // He was put somewhere else, or nobody has looked for a while.
            _track.Clear();
        }

        if (_track.Count == 0 || Drivers.Distance(_track[^1], place) > Apart)
        {
            _track.RemoveRange(0, Math.Max(0, _track.Count - Longest));
            _track.Add(place);
        }
    }

    /// <summary>The place next to the driver; -1 when he is not on the friend's way.</summary>
    private int FindTrack(Vector3 here)
    {
        const float OnIt = 15;
        int nearest = -1;
        float least = OnIt;
        for (int i = 0; i < _track.Count - 2; i++)
        {
            float distance = Drivers.Distance(here, _track[i]);
            (nearest, least) = distance < least ? (i, distance) : (nearest, least);
        }

        return nearest;
    }

    /// <summary>False when something stands there soon: the friend drives across it, not along.</summary>
    private bool AddRoad(Land land, PathFinder ground, Vector3 place, Vector3 ahead)
    {
        const int Pieces = 18;
        const int Enough = 6;
        const float Piece = 12;
        const float Along = 0.7f;
        for (int i = 0; i < Pieces; i++)
        {
            // Back to the road's middle from wherever straight on leads; where it ends or another one crosses, straight on.
            Vector3 right = new(ahead.Z, 0, -ahead.X);
            Vector3 next = place + (ahead * Piece);
            float across = land.Roads.Nearest(next.X, next.Z).Across;
            float slope = land.Roads.Nearest(next.X + right.X, next.Z + right.Z).Across - across;
            next -= MathF.Abs(across) < Piece && MathF.Abs(slope) > Along ? right * (across / slope) : default;
            if (!ground.HasRoom(place, next))
            {
                return i >= Enough;
            }

            ahead = Vectors.Normalise(Vectors.Flat(next - place));
            place = next with { Y = land.SurfaceAt(next.X, next.Z) };
            _points.Add(place);
        }

        return true;
    }
}
