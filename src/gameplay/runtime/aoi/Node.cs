namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>One storey of an entity's tower in a <see cref="LinkedList"/>.</summary>
public sealed class Node(float value, int layer, Entity? entity)
{
    /// <summary>The coordinate by which the list is sorted.</summary>
    public float Value { get; internal set; } = value;

    /// <summary>1 for the lowest storey, which everybody has.</summary>
    public int Layer { get; } = layer;

    /// <summary>None for the head of the list.</summary>
    public Entity? Entity { get; } = entity;

    public Node? Left { get; internal set; }

    public Node? Right { get; internal set; }

    public Node? Top { get; internal set; }

    public Node? Down { get; internal set; }

    public static implicit operator float(Node node) => node.Value;
}
