namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>Entities sorted along one axis. Some have towers whose upper storeys are linked as well: a new one finds its place along those.</summary>
public sealed class LinkedList
{
    private readonly Random _random = new();
    private readonly int _maxLayer;
    private readonly Node _header;

    /// <param name="layer">Storeys of the highest towers.</param>
    public LinkedList(int layer)
    {
        _maxLayer = layer;
        _header = new Node(float.MinValue, layer, null);
        Node above = _header;
        for (int i = layer - 1; i >= 1; i--)
        {
            Node below = new(float.MinValue, i, null) { Top = above };
            above.Down = below;
            above = below;
        }
    }

    public int Count { get; private set; }

    /// <summary>The leftmost node of the lowest storey. It stands for nobody.</summary>
    internal Node First
    {
        get
        {
            Node node = _header;
            while (node.Down is { } below)
            {
                node = below;
            }

            return node;
        }
    }

    /// <summary>Returns the lowest storey of the new tower.</summary>
    public Node Add(float target, Entity entity)
    {
        int height = 1;
        while (height < _maxLayer && _random.Next(2) == 0)
        {
            height++;
        }

        Node? above = null;
        for (Node? at = _header; at is not null; at = at.Down)
        {
            while (at.Right is { } next && next.Value < target)
            {
                at = next;
            }

            if (at.Layer <= height)
            {
                Node node = new(target, at.Layer, entity) { Top = above };
                InsertAfter(at, node);
                if (above is not null)
                {
                    above.Down = node;
                }

                above = node;
            }
        }

        Count++;
        return above!;
    }

    /// <param name="node">The lowest storey, as for <see cref="Move"/>.</param>
    public void Remove(Node node)
    {
        for (Node? storey = node; storey is not null; storey = storey.Top)
        {
            CircuitBreaker(storey);
        }

        Count--;
    }

    /// <summary>Walks from the old place to the new one, so short ways are cheap.</summary>
    public void Move(Node node, float target)
    {
        bool isToRight = target > node.Value;
        for (Node? storey = node; storey is not null; storey = storey.Top)
        {
            Node at = storey;
            if (isToRight)
            {
                while (at.Right is { } next && next.Value < target)
                {
                    at = next;
                }
            }
            else
            {
                while (at.Left is { } next && next.Value > target)
                {
                    at = next;
                }
            }

            if (at != storey)
            {
                CircuitBreaker(storey);
                InsertAfter(isToRight ? at : at.Left!, storey);
            }

            storey.Value = target;
        }
    }

    /// <summary>Takes one node out of its storey.</summary>
    public static void CircuitBreaker(Node cur)
    {
        if (cur.Left is { } left)
        {
            left.Right = cur.Right;
        }

        if (cur.Right is { } right)
        {
            right.Left = cur.Left;
        }

        cur.Left = cur.Right = null;
    }

    private static void InsertAfter(Node left, Node node)
    {
        node.Left = left;
        node.Right = left.Right;
        if (left.Right is { } right)
        {
            right.Left = node;
        }

        left.Right = node;
    }
}
