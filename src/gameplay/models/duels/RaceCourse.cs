using System.Numerics;
using Tovan.Vantorra.Races;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A race as its drivers are compared: seen from above, by the way that is left to the goal. So the server decides it too.</summary>
internal readonly struct RaceCourse
{
    private readonly Vector2 _goal;
    private readonly float _length;

    public RaceCourse(Vector3 start, Vector3 goal)
    {
        _goal = new Vector2(goal.X, goal.Z);
        _length = Vector2.Distance(new Vector2(start.X, start.Z), _goal);
    }

    /// <summary>In metres. Who is out has no way left that would bring him there.</summary>
    public float DistanceLeft(PlayerModelData? player) => player?.IsAlive() == true ? DistanceLeft(player.Position.Position.ToVector3()) : RaceStanding.OutOfRace;

    /// <summary>0 to 1 for the display; whoever is farther from the goal than the start has not come anywhere yet.</summary>
    public float ProgressAt(Vector3 position) => _length <= 0 ? 0 : Math.Clamp(1 - (DistanceLeft(position) / _length), 0, 1);

    private float DistanceLeft(Vector3 position) => Vector2.Distance(new Vector2(position.X, position.Z), _goal);
}
