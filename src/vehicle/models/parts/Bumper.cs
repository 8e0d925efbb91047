using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A beam at the front or rear with round corners, which can come off.</summary>
public sealed class Bumper : CarPart
{
    public bool IsRear { get; set; }

    public float Y { get; set; } = 0.6f;

    /// <summary>Width, height, depth.</summary>
    public Vector3 Size { get; set; } = new(1.7f, 0.18f, 0.16f);

    /// <summary>How far its ends reach back around the corners.</summary>
    public float Wrap { get; set; } = 0.16f;

    /// <summary>A bright plate below it.</summary>
    public bool HasSkidPlate { get; set; }

    public override void Build(CarSketch car)
    {
        int end = IsRear ? -1 : 1;
        string piece = IsRear ? "BumperRear" : "BumperFront";
        float z = (IsRear ? car.Hull.Top.Start : car.Hull.Top.End) + (end * Size.Z * 0.35f);
        Paint paint = car.Paint(Paint);
        float half = Size.X / 2;
        float corner = car.Coarseness == 2 ? 0 : 0.12f;
        Vector2 On(float x, float back) => new(x, car.Hull.Face(x, Y, end).Z + (end * ((Size.Z * 0.35f) - back)));
        Vector2[] line = corner == 0
            ? [On(0, 0), On(half, 0)]
            : [On(0, 0), On(half * 0.45f, 0), On(half - (corner * 1.6f), 0.01f), On(half - (corner * 0.35f), corner * 0.5f), On(half, corner * 1.4f), On(half, corner + Wrap)];
        float bevel = MathF.Min(0.03f, Size.Y * 0.3f);
        List<Vector3[]> rings = [];
        for (int i = 0; i < line.Length; i++)
        {
            Vector2 before = line[Math.Max(0, i - 1)];
            Vector2 after = line[Math.Min(line.Length - 1, i + 1)];
            Vector2 way = i == 0 ? Vector2.UnitX : Vector2.Normalize(after - before);
            Vector2 outward = new Vector2(-way.Y, way.X) * end;
            Vector3 At(float off, float y) => new(line[i].X + (outward.X * off), Y + y, line[i].Y + (outward.Y * off));
            float deep = Size.Z / 2;
            float high = Size.Y / 2;
            rings.Add([At(-deep, -high), At(deep - bevel, -high), At(deep, -high + bevel), At(deep, high - bevel), At(deep - bevel, high), At(-deep, high)]);
        }

        car.Both(() =>
        {
            MeshBuilder builder = car.Piece(piece);
            int mark = builder.Mark;
            builder.Loft(rings, true, (_, _) => paint, endCap: true);
            builder.TurnOutward(mark, face => new Vector3(MathF.Min(face.X, half - 0.1f), Y, face.X > half - (corner * 0.5f) ? face.Z : On(face.X, 0.02f).Y));
        });
        if (HasSkidPlate)
        {
            car.Box(piece, new Vector3(0, Y - (Size.Y / 2), z - (end * 0.08f)), new Vector3(Size.X * 0.45f, 0.03f, 0.26f), car.Paint("steel"), 0, end * -20);
        }
    }
}
