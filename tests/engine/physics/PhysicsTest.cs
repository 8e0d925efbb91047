/*
 * Gives physics tests a world reset before each test, makers for ground tiles, boxes and falling
 * bodies, and a way to run frames of fixed length. What the makers return is already in the world,
 * and tests adjust it before they call Steps.
 */
using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Tests;

/// <summary>A fresh world with a way to lay ground and count steps.</summary>
public abstract class PhysicsTest
{
    protected PhysicsTest() => FrameLoop.Reset();

    /// <summary>A ground tile whose corner lies that many tile sizes from the middle of the world.</summary>
    protected static GroundCollider Ground(float column = 0, float row = 0, Func<float, float, float>? height = null)
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        Vector3 corner = new(column * GroundHeights.TileSize, 0, row * GroundHeights.TileSize);
        // Without a function the loop does not run and the tile stays flat at 0.
        for (int i = 0; height is not null && i < heights.Length; i++)
        {
            // The samples lie in rows along x, one row after another in z. The function gets world
            // coordinates, so neighbouring tiles agree along their common edge.
            heights[i] = height(corner.X + (i % GroundHeights.Samples * GroundHeights.CellSize), corner.Z + (i / GroundHeights.Samples * GroundHeights.CellSize));
        }

        // Tests compare these names, such as "Ground 0 -0.5", so the number format must not depend
        // on the machine's language.
        SceneObject tile = new(FormattableString.Invariant($"Ground {column} {row}")) { Layer = Layers.Ground };
        tile.Transform.Position = corner;
        GroundCollider collider = tile.AddComponent<GroundCollider>();
        collider.Heights = new GroundHeights(heights);
        return collider;
    }

    protected static BoxCollider Box(string name, Vector3 position, Vector3 size, bool isTrigger = false, int layer = 0)
    {
        SceneObject owner = new(name) { Layer = layer };
        owner.Transform.Position = position;
        BoxCollider box = owner.AddComponent<BoxCollider>();
        box.Size = size;
        box.IsTrigger = isTrigger;
        return box;
    }

    protected static Body Falling(string name, Vector3 position, Vector3 size)
    {
        Body body = Box(name, position, size).SceneObject.AddComponent<Body>();
        body.Mass = 10;
        return body;
    }

    protected static void Steps(int count)
    {
        for (int i = 0; i < count; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
