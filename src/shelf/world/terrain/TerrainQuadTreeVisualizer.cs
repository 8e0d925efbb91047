using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Terrain;

/// <summary>Draws a box around each patch of the ground on the same object, coloured by size.</summary>
[CallbackOrder(Late = 80)]
public sealed class TerrainQuadTreeVisualizer : Component
{
    /// <summary>From the smallest patches to the largest, each twice as large as the one before.</summary>
    private static readonly int[] Colors = [0xFF0000, 0xFF6600, 0xFFEB04, 0x00FF00, 0x00FFFF, 0x0000FF, 0x800080, 0xFFFFFF, 0x808080, 0x000000];

    /// <summary>What the colours tell.</summary>
    public enum VisualContent
    {
        /// <summary>The size of the page that the patch is drawn from.</summary>
        Texture,

        /// <summary>The size of the patch itself.</summary>
        Mesh,
    }

    public VisualContent Content { get; set; }

    protected override void OnLateFrame()
    {
        if (SceneObject.GetComponentInChildren<TerrainQuadTree>() is not { } tree)
        {
            // The ground has not been drawn yet.
            return;
        }

        foreach (Queue<Node> leaves in tree.Leaves.Values)
        {
            foreach (Node leaf in leaves)
            {
                int ratio = Math.Max(1, (Content == VisualContent.Mesh ? leaf : OwnerOfPage(leaf)).Size / tree.MinNodeSizeTS);
                int colour = Colors[Math.Min(BitOperations.Log2((uint)ratio), Colors.Length - 1)];
                DebugDraw.WireBox(leaf.Bounds.Centre, Quaternion.Identity, leaf.Bounds.Extents * 2, colour);
            }
        }
    }

    private static Node OwnerOfPage(Node node)
    {
        while (node is { PhysicalTextureIndex: Node.UnallocatedIndex, Parent: { } parent })
        {
            node = parent;
        }

        return node;
    }
}
