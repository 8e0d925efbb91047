using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A roll cage: two hoops, roof rails and stays to the rear.</summary>
public sealed class Cage : CarPart
{
    public Cage() => Piece = "Cage";

    /// <summary>Where its feet stand and how high it is.</summary>
    public Vector2 Height { get; set; } = new(1, 1.7f);

    /// <summary>Half its width at the feet and at the roof.</summary>
    public Vector2 Width { get; set; } = new(0.7f, 0.55f);

    /// <summary>The front hoop's place at its feet and at the roof.</summary>
    public Vector2 Front { get; set; } = new(0.7f, 0.25f);

    /// <summary>The same of the main hoop behind the seats.</summary>
    public Vector2 Main { get; set; } = new(-0.5f, -0.5f);

    /// <summary>Where the stays end: z and height; nowhere when both are 0.</summary>
    public Vector2 Stays { get; set; }

    public float Radius { get; set; } = 0.028f;

    /// <summary>A sheet on top against the sun; empty for none.</summary>
    public string Roof { get; set; } = "";

    public override void Build(CarSketch car)
    {
        Paint paint = car.Paint(Paint);
        const float bend = 0.1f;
        foreach (Vector2 hoop in (ReadOnlySpan<Vector2>)[Front, Main])
        {
            float near = hoop.Y + ((hoop.X - hoop.Y) * bend / (Height.Y - Height.X));
            car.Tube(Piece, Radius, paint,
                new(-Width.X, Height.X, hoop.X), new(-Width.Y, Height.Y - bend, near), new(-Width.Y + (bend * 0.8f), Height.Y, hoop.Y), new(Width.Y - (bend * 0.8f), Height.Y, hoop.Y), new(Width.Y, Height.Y - bend, near), new(Width.X, Height.X, hoop.X));
        }

        car.Both(() =>
        {
            float x = Width.Y - 0.05f;
            car.Tube(Piece, Radius, paint, new(x, Height.Y - 0.015f, Front.Y), new(x, Height.Y - 0.015f, Main.Y));
            if (Stays != default)
            {
                car.Tube(Piece, Radius, paint, new(x, Height.Y - 0.04f, Main.Y), new(Width.X * 0.92f, Stays.Y, Stays.X));
            }
        });
        car.Tube(Piece, Radius * 0.8f, paint, new(-Width.X, Height.X + 0.05f, Main.X), new(Width.Y, Height.Y - 0.08f, Main.Y));
        if (Roof.Length > 0)
        {
            car.Box(Piece, new Vector3(0, Height.Y + Radius + 0.008f, (Front.Y + Main.Y) / 2), new Vector3((Width.Y * 2) - 0.04f, 0.03f, Front.Y - Main.Y + 0.12f), car.Paint(Roof), 0.014f);
        }

        car.Anchors["Roof"] = new Vector3(0, Height.Y + 0.05f, (Front.Y + Main.Y) / 2);
    }
}
