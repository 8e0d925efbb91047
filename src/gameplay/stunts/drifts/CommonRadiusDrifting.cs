/*
 * Samples the car's position at each drifting step into a ring of 20 and estimates the radius of
 * its path from four of those points. The time for which that radius stays within bounds is graded
 * against Seconds. The end of the drift, or the top grade, empties the ring and measuring starts
 * over.
 */
using System.Numerics;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Drifting on one and the same small circle: on the spot, or as a donut.</summary>
public sealed class CommonRadiusDrifting : MultiplyScorer
{
    private const int MaxPoints = 20;

    private readonly Vector3[] _points = new Vector3[MaxPoints];
    private int _count;
    private float _triggerTimer;
    private float _pauseUntil;

    /// <summary>Seconds of each grade.</summary>
    public List<float> Seconds = [1.5f, 3, 4.5f];

    // Metres.
    public float MinRadius = 1.5f;
    public float MaxRadius = 3.5f;

    public float PauseSeconds = 10;

    public override void OnUpdate(float dt)
    {
        if (Now < _pauseUntil)
        {
            return;
        }

        if (!System.IsDrifting)
        {
            // Old points may stay in the array, since none is read before 20 new ones have
            // replaced them.
            _count = 0;
            _triggerTimer = 0;
            return;
        }

        // The ring's newest place overwrites its oldest.
        _points[_count++ % MaxPoints] = Car.Transform.Position;
        if (_count < MaxPoints)
        {
            return;
        }

        float radius = ArtTool.MaximumRadius(At(0), At(MaxPoints - 1), At(MaxPoints / 2), At((MaxPoints / 2) + 1));
        int before = GradeOf(Seconds, _triggerTimer);
        _triggerTimer = radius >= MinRadius && radius < MaxRadius ? _triggerTimer + dt : 0;
        int level = GradeOf(Seconds, _triggerTimer);
        if (level > before)
        {
            RequestExecute(level);
        }

        if (level == Seconds.Count)
        {
            _pauseUntil = Now + PauseSeconds;
            _count = 0;
            _triggerTimer = 0;
        }
    }

    /// <summary>
    /// _count has already moved past the newest point, so its slot holds the oldest: at 23, At(0)
    /// reads slot 3 and At(19) slot 2, the newest.
    /// </summary>
    private Vector3 At(int fromOldest) => _points[(_count + fromOldest) % MaxPoints];
}
