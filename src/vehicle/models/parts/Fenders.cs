using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Mudguards over wheels that stand free of the body.</summary>
public sealed class Fenders : CarPart
{
    public Fenders() => Paint = "paint";

    /// <summary>The number of the axle, from the front.</summary>
    public int Axle { get; set; }

    /// <summary>Where they begin and end around the wheel: 0 is in front of it, 90 above.</summary>
    public Vector2 Angles { get; set; } = new(20, 150);

    public float Gap { get; set; } = 0.10f;

    /// <summary>0 is the tyre's width.</summary>
    public float Width { get; set; }

    public float Thickness { get; set; } = 0.035f;

    public override void Build(CarSketch car)
    {
        Wheels wheels = car.Wheels;
        float track = Axle > 0 && wheels.RearTrack > 0 ? wheels.RearTrack : wheels.Track;
        float half = (Width > 0 ? Width : (Axle > 0 && wheels.RearWidth > 0 ? wheels.RearWidth : wheels.Width) + 0.05f) / 2;
        float radius = wheels.RadiusOf(Axle) + Gap;
        int steps = car.Coarseness == 0 ? 9 : car.Coarseness == 1 ? 5 : 3;
        Paint paint = car.Paint(Paint);
        List<Vector3[]> rings = [];
        for (int i = 0; i <= steps; i++)
        {
            (float sine, float cosine) = MathF.SinCos((Angles.X + ((Angles.Y - Angles.X) * i / steps)) * MathF.PI / 180);
            Vector3 At(float x, float r) => new(track + x, wheels.RadiusOf(Axle) + (sine * r), wheels.Axles[Axle] + (cosine * r));
            rings.Add([At(-half, radius), At(-half, radius + Thickness), At(half - 0.05f, radius + Thickness), At(half, radius + Thickness - 0.03f), At(half, radius - 0.03f), At(half - 0.02f, radius - 0.01f)]);
        }

        car.Both(() =>
        {
            string piece = Piece != "Body" ? Piece : (Axle == 0 ? "FrontFender" : "RearFender") + (car.Side > 0 ? "Right" : "Left");
            MeshBuilder builder = car.Piece(piece);
            int mark = builder.Mark;
            builder.Loft(rings, true, (_, _) => paint, startCap: true, endCap: true);
            Vector3 hub = new(0, wheels.RadiusOf(Axle), wheels.Axles[Axle]);
            builder.TurnOutward(mark, face =>
            {
                Vector3 away = (face with { X = 0 }) - hub;
                return hub + (Vector3.Normalize(away) * (radius + (Thickness * 0.4f))) + new Vector3(Math.Clamp(face.X, track - half + 0.03f, track + half - 0.04f), 0, 0);
            });
        });
    }
}
