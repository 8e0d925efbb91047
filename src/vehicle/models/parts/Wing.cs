using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A rear wing on two struts, with end plates if they have a height.</summary>
public sealed class Wing : CarPart
{
    public Wing() => Piece = "Wing";

    public Vector3 At { get; set; } = new(0, 1.4f, -1.9f);

    /// <summary>Width, thickness, depth.</summary>
    public Vector3 Size { get; set; } = new(1.5f, 0.035f, 0.3f);

    public float Pitch { get; set; } = -8;

    /// <summary>Where the struts stand: half their distance, and the height of their feet.</summary>
    public Vector2 Struts { get; set; } = new(0.5f, 1.05f);

    public float EndPlates { get; set; }

    public string EndPaint { get; set; } = "accent";

    public override void Build(CarSketch car)
    {
        Paint paint = car.Paint(Paint);
        car.Box(Piece, At, Size, paint, 0.014f, Pitch);
        car.Box(Piece, At + new Vector3(0, 0.05f, -Size.Z * 0.52f), new Vector3(Size.X, 0.10f, 0.02f), paint, 0, -20);
        float z = At.Z;
        car.Both(() =>
        {
            car.Slab(Piece, [new(z + 0.12f, Struts.Y), new(z - 0.02f, Struts.Y), new(z - 0.08f, At.Y), new(z + 0.04f, At.Y)], Struts.X - 0.014f, Struts.X + 0.014f, car.Paint("dark"));
            if (EndPlates > 0)
            {
                float x = Size.X / 2;
                float back = z - (Size.Z * 0.68f);
                float front = z + (Size.Z * 0.6f);
                car.Slab(Piece, [new(front, At.Y - (EndPlates * 0.5f)), new(back, At.Y - (EndPlates * 0.35f)), new(back, At.Y + (EndPlates * 0.6f)), new(front - 0.1f, At.Y + (EndPlates * 0.3f))], x, x + 0.022f, car.Paint(EndPaint));
            }
        });
    }
}
