using System.Numerics;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The straight line from the start of a race to its goal, on which its racers are compared.</summary>
internal readonly struct RaceCourse
{
    private readonly Vector3 _start;
    private readonly Vector3 _end;
    private readonly Vector3 _way;
    private readonly float _length;

    public RaceCourse(Vector3 start, Vector3 end)
        : this(start, end, new Vector3(end.X - start.X, 0, end.Z - start.Z).Length(), new Vector3(end.X - start.X, 0, end.Z - start.Z))
    {
    }

    public RaceCourse(Vector3 start, Vector3 end, float length, Vector3 way)
    {
        _start = start;
        _end = end;
        _length = length;
        _way = way;
    }

    /// <summary>How far a player of the match has come, 0 to 1. Nobody who is not listed, or is behind the start, has come anywhere.</summary>
    public float ProgressOf(int uid) => DataUtils.GetPlayer(uid) is { } player ? ProgressAt(player.Position.Position.ToVector3()) : 0;

    public float ProgressAt(Vector3 position)
    {
        Vector3 driven = new(position.X - _start.X, 0, position.Z - _start.Z);
        if (_length <= 0 || Vector3.Dot(driven, _way) < 0)
        {
            return 0;
        }

        float left = new Vector3(position.X - _end.X, 0, position.Z - _end.Z).Length();
        return Math.Clamp(MathF.Abs(_length - left) / _length, 0, 1);
    }
}
