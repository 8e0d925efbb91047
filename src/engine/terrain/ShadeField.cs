using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Terrain;

/// <summary>Tells small things whether they stand in the shadow of a house, a rock or a palm, where no shadow map does.</summary>
/// <remarks>Made once for a sun; any thread may ask.</remarks>
public sealed class ShadeField
{
    private const float CellMetres = 32;

    /// <summary>Metres that the ground may fall behind what throws the shadow.</summary>
    private const float Fall = 5;

    private readonly Dictionary<(int Column, int Row), ShadeCaster[]> _cells = [];
    private readonly Vector2 _towards;
    private readonly float _rise;

    public ShadeField(Land land, Vector3 toSun)
    {
        ToSun = toSun;
        Casters = land.ShadeCasters;
        Vector2 level = Vectors.OnMap(toSun);
        _rise = toSun.Y / MathF.Max(level.Length(), 1e-3f);
        _towards = Vector2.Normalize(level + new Vector2(1e-6f));
        if (_rise <= 0)
        {
            return;
        }

        Dictionary<(int, int), List<ShadeCaster>> cells = [];
        foreach (ShadeCaster caster in Casters)
        {
            float ground = land.SurfaceAt(caster.Middle.X, caster.Middle.Y) - Fall;
            float reach = caster.Half.Length() + (CellMetres * 0.71f);
            float length = MathF.Max(caster.Top - ground, 0) / _rise;
            Vector2 end = caster.Middle - (_towards * length);
            (int left, int low) = Cell(Vector2.Min(caster.Middle, end) - new Vector2(reach));
            (int right, int high) = Cell(Vector2.Max(caster.Middle, end) + new Vector2(reach));
            for (int row = low; row <= high; row++)
            {
                for (int column = left; column <= right; column++)
                {
                    Vector2 away = caster.Middle - (new Vector2(column + 0.5f, row + 0.5f) * CellMetres);
                    float along = Math.Clamp(Vector2.Dot(away, _towards), 0, length);
                    if ((away - (_towards * along)).LengthSquared() < reach * reach)
                    {
                        if (!cells.TryGetValue((column, row), out List<ShadeCaster>? here))
                        {
                            cells[(column, row)] = here = [];
                        }

                        here.Add(caster);
                    }
                }
            }
        }

        foreach (((int, int) cell, List<ShadeCaster> here) in cells)
        {
            _cells[cell] = [.. here];
        }
    }

    public Vector3 ToSun { get; }

    public ShadeCaster[] Casters { get; }

    /// <summary>How much sun comes past all that stands on the land, 0 to 1. What throws a shadow does not stand in its own.</summary>
    /// <param name="width">Of the thing that asks, in metres: it comes out of a shadow little by little.</param>
    public float SunPast(Vector3 place, float width)
    {
        float sun = 1;
        Vector2 at = Vectors.OnMap(place);
        if (!_cells.TryGetValue(Cell(at), out ShadeCaster[]? casters))
        {
            return sun;
        }

        foreach (ref readonly ShadeCaster caster in casters.AsSpan())
        {
            // SPEED: most of them stand beside the way to the sun, or behind it.
            Vector2 way = caster.Middle - at;
            float reach = caster.Half.X + caster.Half.Y + width;
            if (Vector2.Dot(way, _towards) > -reach && MathF.Abs((way.X * _towards.Y) - (way.Y * _towards.X)) < reach && !caster.StandsAt(at))
            {
                sun *= 1 - (caster.Strength * caster.Hidden(place, _towards, _rise, width / 2));
            }
        }

        return sun;
    }

    private static (int Column, int Row) Cell(Vector2 at) => ((int)MathF.Floor(at.X / CellMetres), (int)MathF.Floor(at.Y / CellMetres));
}
