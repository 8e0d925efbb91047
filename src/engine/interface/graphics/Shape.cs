using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>The triangles of a graphic with a form of its own.</summary>
public sealed class Shape
{
    private static readonly Shape s_shared = new();

    private readonly List<(Vector2 Place, uint Colour)> _vertices = [];
    private readonly List<(int A, int B, int C)> _triangles = [];

    private Shape()
    {
    }

    internal bool HasTriangles => _triangles.Count > 0;

    internal bool IsEmptyOnPurpose { get; private set; }

    public void AddVertex(Vector2 place, Colour colour) => _vertices.Add((place, ColourNames.Pack(colour)));

    /// <summary>Three vertices by their order of adding, in any sense of rotation.</summary>
    public void AddTriangle(int a, int b, int c) => _triangles.Add((a, b, c));

    /// <summary>The graphic shows nothing at all now.</summary>
    public void LeaveEmpty() => IsEmptyOnPurpose = true;

    internal static Shape Take()
    {
        s_shared._vertices.Clear();
        s_shared._triangles.Clear();
        s_shared.IsEmptyOnPurpose = false;
        return s_shared;
    }

    internal void Emit(QuadList into, in PaintState painted, Graphic graphic)
    {
        // Points belong to the places around them, as those of a chart to its labels: they are mirrored like those.
        PaintState state = painted with { Space = painted.Space.AsRead(graphic.Rect.Rect) };
        foreach ((int a, int b, int c) in _triangles)
        {
            (Vector2 from, uint colour) = _vertices[a];
            (Vector2 second, uint secondColour) = _vertices[b];
            (Vector2 third, uint thirdColour) = _vertices[c];
            Vector2 origin = state.Space.Apply(from.X, from.Y);
            Vector2 across = state.Space.Apply(second.X, second.Y) - origin;
            Vector2 down = state.Space.Apply(third.X, third.Y) - origin;
            ref Quad quad = ref into.Add();
            quad.Kind = QuadKind.Triangle;
            quad.OriginX = origin.X;
            quad.OriginY = origin.Y;
            quad.AcrossX = across.X;
            quad.AcrossY = across.Y;
            quad.DownX = down.X;
            quad.DownY = down.Y;
            quad.Width = quad.Height = 1;
            quad.Colour = ColourNames.Fade(graphic.Shade(colour), state.Alpha);
            quad.ColourBelow = ColourNames.Fade(graphic.Shade(secondColour), state.Alpha);
            quad.BorderColour = ColourNames.Fade(graphic.Shade(thirdColour), state.Alpha);

            // The edge opposite to each corner is softened where no other triangle continues it.
            quad.Shape0 = IsOuter(b, c) ? 1 : 0;
            quad.Shape1 = IsOuter(a, c) ? 1 : 0;
            quad.Shape2 = IsOuter(a, b) ? 1 : 0;
            quad.Grey = graphic.GreyLevel;
            Brush.Clip(ref quad, state);
        }
    }

    private bool IsOuter(int from, int to)
    {
        int uses = 0;
        foreach ((int a, int b, int c) in _triangles)
        {
            uses += Has(a, b, c, from) && Has(a, b, c, to) ? 1 : 0;
        }

        return uses < 2;
    }

    private static bool Has(int a, int b, int c, int vertex) => a == vertex || b == vertex || c == vertex;
}
