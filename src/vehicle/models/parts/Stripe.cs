using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A painted band that follows the sides. Where it crosses a door it belongs to the door.</summary>
public sealed class Stripe : CarPart
{
    /// <summary>Rear and front end.</summary>
    public Vector2 Length { get; set; }

    /// <summary>Lower and upper edge.</summary>
    public Vector2 Height { get; set; }

    public override void Build(CarSketch car)
    {
        if (car.Coarseness == 2)
        {
            return;
        }

        List<(string Name, Vector2 Span)> spans = [];
        float at = Length.X;
        foreach ((Vector2 door, int i) in car.Hull.Doors.Select(static (door, i) => (door, i)).OrderBy(static d => d.door.X))
        {
            spans.Add((Piece, new Vector2(at, MathF.Min(door.X, Length.Y))));
            spans.Add((i == 0 ? "Door" : "RearDoor", new Vector2(MathF.Max(at, door.X + 0.009f), MathF.Min(door.Y - 0.009f, Length.Y))));
            at = MathF.Max(at, door.Y);
        }

        spans.Add((Piece, new Vector2(at, Length.Y)));
        Paint paint = car.Paint(Paint);
        car.Both(() =>
        {
            foreach ((string name, Vector2 span) in spans)
            {
                MeshBuilder builder = car.Piece(name == Piece || car.Coarseness > 0 ? Piece : name + (car.Side > 0 ? "Right" : "Left"));
                int columns = Math.Max(1, (int)((span.Y - span.X) / 0.16f));
                for (int i = 0; i < columns && span.Y > span.X; i++)
                {
                    Vector3 At(int column, float y)
                    {
                        float z = span.X + ((span.Y - span.X) * column / columns);
                        return car.Hull.OnSide(y, z) + new Vector3(0.012f, 0, 0);
                    }

                    float middle = span.X + ((span.Y - span.X) * (i + 0.5f) / columns);
                    if (car.Hull.IsSolid(Height.X, middle, (span.Y - span.X) / columns / 2))
                    {
                        float y = (Height.X + Height.Y) / 2;
                        builder.Add(paint, At(i, Height.X), At(i, y), At(i + 1, y), At(i + 1, Height.X));
                        builder.Add(paint, At(i, y), At(i, Height.Y), At(i + 1, Height.Y), At(i + 1, y));
                    }
                }
            }
        });
    }
}
