/*
 * Records the head's positions and rotations as a trail and, each frame, walks back along it to
 * find where the nodes belong, which subclasses apply in Place. Point grows at the end and Trim
 * cuts old entries from the front, so an index into it holds only within one frame.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The way that a head has gone, and the places of those who trail it.</summary>
public abstract class SnakePath : Component
{
    private const float Still = 0.0001f;

    /// <summary>Kept beyond the last node, in spacings.</summary>
    public uint surplusNum;

    /// <summary>Metres along the way from one to the next.</summary>
    public float diameter = 1;

    public Transform Head = null!;

    /// <summary>The nearest first.</summary>
    public Transform[] Node = [];

    /// <summary>The oldest first.</summary>
    [Transient]
    public List<(Vector3 Position, Quaternion Rotation)> Point { get; } = [];

    protected abstract void Place(Transform node, Vector3 position, Quaternion rotation);

    protected override void OnFrame()
    {
        if (Point.Count == 0 || Vector3.Distance(Head.Position, Point[^1].Position) >= Still)
        {
            Point.Add((Head.Position, Head.Rotation));
        }

        int newer = Point.Count - 1;
        float along = 0;
        foreach (Transform node in Node)
        {
            along += diameter;
            // With segments of 0.4 and a diameter of 1, the first node passes two of them and has
            // 0.2 left, half of the third.
            while (newer > 0 && along > Length(newer))
            {
                along -= Length(newer);
                newer--;
            }

            if (newer == 0)
            {
                // The trail is still too short: this node and those after it stay put, and nothing
                // is trimmed.
                return;
            }

            (Vector3 from, Quaternion turn) = Point[newer];
            float share = Length(newer) < 0.00001f ? 0 : along / Length(newer);
            Place(node, Vector3.Lerp(from, Point[newer - 1].Position, share), ArtTool.QuaternionSlerp(turn, Point[newer - 1].Rotation, share));
        }

        Trim(newer);
    }

    private float Length(int newer) => Vector3.Distance(Point[newer].Position, Point[newer - 1].Position);

    private void Trim(int last)
    {
        float kept = diameter * (surplusNum + 1);
        int oldest = last - 1;
        while (oldest > 0 && kept >= 0)
        {
            kept -= Length(oldest);
            oldest--;
        }

        // Max covers an empty Node with a single point, where oldest is -1.
        Point.RemoveRange(0, Math.Max(0, oldest));
    }
}
