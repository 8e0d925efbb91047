using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Arms and spring legs of wheels that stand free of the body.</summary>
public sealed class Suspension : CarPart
{
    public Suspension() => Paint = "gun";

    /// <summary>How far from the middle the arms begin.</summary>
    public float From { get; set; } = 0.3f;

    /// <summary>The height of the spring legs' upper ends.</summary>
    public float Top { get; set; } = 1;

    public string Spring { get; set; } = "accent";

    public int[] Axles { get; set; } = [0, 1];

    public override void Build(CarSketch car) => car.Both(() =>
    {
        foreach (int axle in Axles)
        {
            Wheels wheels = car.Wheels;
            float hub = (axle > 0 && wheels.RearTrack > 0 ? wheels.RearTrack : wheels.Track) - (wheels.Width * 0.3f);
            float y = wheels.RadiusOf(axle);
            float z = wheels.Axles[axle];
            Paint paint = car.Paint(Paint);
            foreach (float up in (ReadOnlySpan<float>)[-0.09f, 0.11f])
            {
                car.Tube(Piece, 0.024f, paint, new(From, y + (up * 0.6f) + 0.04f, z + 0.26f), new(hub, y + up, z), new(From, y + (up * 0.6f) + 0.04f, z - 0.26f));
            }

            Vector3 foot = new(hub - 0.10f, y, z - 0.05f);
            Vector3 head = new(From + 0.03f, Top, z - 0.08f);
            car.Tube(Piece, 0.025f, car.Paint("steel"), foot, head);
            car.Tube(Piece, 0.055f, car.Paint(Spring), Vector3.Lerp(foot, head, 0.30f), Vector3.Lerp(foot, head, 0.88f));
        }
    });
}
