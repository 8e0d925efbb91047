/*
 * Joins circles on a map into one outline. Combine moves crossing circles into a pooled group,
 * draws the rest as they are and hands the group to DrawOutline. There FindArcs cuts each circle
 * into its uncovered arcs, and NearestArc chains these end to start into one closed line. The arc
 * and outline lists are fields refilled for each drawing, so one instance can't draw two groups at
 * a time. Call UpdateInfo on each CircleInfo first, since only that fills Points.
 */
using System.Numerics;
using Tovan.Core.Pool;
using Tovan.Engine.Minimap;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Draws circles, and those that overlap as one area with one outline.</summary>
public sealed class MinimapLineCombine
{
    private readonly List<Vector3> _outline = [];
    /// <summary>
    /// Circle is an index into the group being drawn, so an arc means nothing once that list
    /// changes.
    /// </summary>
    private readonly List<(int Circle, int Start, int Count)> _arcs = [];

    public void Init()
    {
    }

    /// <summary>Leaves in the list those that stand alone.</summary>
    public void Combine(List<CircleInfo> circleInfos)
    {
        List<CircleInfo> group = FastListPool<CircleInfo>.Get();
        for (int i = 0; i < circleInfos.Count - 1; i++)
        {
            for (int j = i + 1; j < circleInfos.Count; j++)
            {
                if (circleInfos[i].Crosses(circleInfos[j]))
                {
                    AddOnce(group, circleInfos[i]);
                    AddOnce(group, circleInfos[j]);
                    break;
                }
            }
        }

        // Taken out only now, because the loops above go by index. It is the caller's own list
        // that shrinks, so it has to be filled again before the next call.
        foreach (CircleInfo merged in group)
        {
            circleInfos.Remove(merged);
        }

        foreach (CircleInfo alone in circleInfos)
        {
            alone.MinimapLine.SetPositions(alone.Points);
        }

        if (group.Count > 0)
        {
            DrawOutline(group);
        }

        FastListPool<CircleInfo>.Release(group);
    }

    private static void AddOnce(List<CircleInfo> group, CircleInfo circle)
    {
        // A circle can cross several others. Listed twice, it would cover itself in IsCovered,
        // which tells circles apart by index, and its arcs would vanish.
        if (!group.Contains(circle))
        {
            group.Add(circle);
        }
    }

    private static bool IsCovered(List<CircleInfo> group, int circle, Vector3 point)
    {
        for (int i = 0; i < group.Count; i++)
        {
            if (i != circle && group[i].Holds(point))
            {
                return true;
            }
        }

        return false;
    }

    private void DrawOutline(List<CircleInfo> group)
    {
        FindArcs(group);
        _outline.Clear();
        int next = 0;
        while (_arcs.Count > 0)
        {
            (int circle, int start, int count) = _arcs[next];
            _arcs.RemoveAt(next);
            _outline.AddRange(group[circle].Points.AsSpan(start, count));
            // Arcs all run the same way round, so the end of one lies near the start of the next.
            // With none left this gives 0, which the ended loop doesn't use.
            next = NearestArc(group, _outline[^1]);
        }

        foreach (CircleInfo circle in group)
        {
            circle.MinimapLine.Clear();
        }

        if (_outline.Count == 0)
        {
            // Each lies wholly in another one: they are the same circle.
            group[0].MinimapLine.SetPositions(group[0].Points);
            return;
        }

        _outline.Add(_outline[0]);
        group[0].MinimapLine.SetPositions(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_outline));
    }

    /// <summary>The parts of the circles that no other one covers.</summary>
    private void FindArcs(List<CircleInfo> group)
    {
        _arcs.Clear();
        for (int circle = 0; circle < group.Count; circle++)
        {
            Vector3[] points = group[circle].Points;
            int start = 0;
            // One step past the end closes an arc that reaches the last point. With points 50 to
            // 130 covered, the arcs are start 0, count 50 and start 131, count 50; they meet at
            // the seam, where points 180 and 0 are equal.
            for (int i = 0; i <= points.Length; i++)
            {
                if (i == points.Length || IsCovered(group, circle, points[i]))
                {
                    if (i > start)
                    {
                        _arcs.Add((circle, start, i - start));
                    }

                    start = i + 1;
                }
            }
        }
    }

    private int NearestArc(List<CircleInfo> group, Vector3 end)
    {
        int nearest = 0;
        float least = float.MaxValue;
        for (int i = 0; i < _arcs.Count; i++)
        {
            // Squared distances are enough to compare, and a tie keeps the earlier arc.
            float distance = Vector3.DistanceSquared(end, group[_arcs[i].Circle].Points[_arcs[i].Start]);
            if (distance < least)
            {
                (nearest, least) = (i, distance);
            }
        }

        return nearest;
    }

    /// <summary>A circle and the line that draws it.</summary>
    public sealed class CircleInfo(MinimapLine line)
    {
        /// <summary>Of a circle; the last point is the first again.</summary>
        private const int Corners = 180;

        public Vector3[] Points { get; } = new Vector3[Corners + 1];

        public Vector3 Center { get; private set; }

        /// <summary>Metres.</summary>
        public float Radius { get; private set; }

        public MinimapLine MinimapLine => line;

        public void UpdateInfo(Vector3 center) => UpdateInfo(center, Radius);

        public void UpdateInfo(Vector3 center, float radius)
        {
            Center = center;
            Radius = radius;
            // Steps of 2 degrees: i = 45 is at 90 degrees, so at center.Z + radius.
            for (int i = 0; i < Corners; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * 2 * MathF.PI / Corners);
                Points[i] = new Vector3(center.X + (cos * radius), 0, center.Z + (sin * radius));
            }

            Points[Corners] = Points[0];
        }

        /// <summary>A point of an equal circle is inside, whichever way it was rounded.</summary>
        internal bool Holds(Vector3 point) => Vector3.DistanceSquared(point, Center) <= Radius * Radius * 1.0001f;

        internal bool Crosses(CircleInfo other) => Array.Exists(Points, other.Holds);
    }
}
