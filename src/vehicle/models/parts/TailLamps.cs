using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Brake lamps at the rear, with a pale reverse lamp beside each and an amber turn lamp on top.</summary>
public sealed class TailLamps : CarPart
{
    public TailLamps()
    {
        Piece = "BrakeLights";
        Paint = "red lamp";
    }

    public Vector2 At { get; set; } = new(0.72f, 0.9f);

    public Vector2 Size { get; set; } = new(0.12f, 0.22f);

    /// <summary>Where the reverse lamp sits, from the brake lamp.</summary>
    public Vector2 Reverse { get; set; } = new(0, -0.17f);

    /// <summary>For cars whose lamps hang on tubes: their place along z.</summary>
    public float Z { get; set; }

    public override void Build(CarSketch car)
    {
        Vector3 at = car.Hull.Face(At.X, At.Y, -1);
        at.Z = Z == 0 ? at.Z : Z;
        const float turnHeight = 0.035f;
        float turnWidth = MathF.Min(Size.X, 0.2f);
        Vector2 turn = At + new Vector2((Size.X - turnWidth) / 2, (Size.Y + turnHeight) / 2 + 0.012f);
        car.Both(() =>
        {
            string turnLight = "TurnLight" + (car.Side > 0 ? "Right" : "Left");
            if (Z == 0)
            {
                car.OnFace(turnLight, turn.X - (turnWidth / 2), turn.X + (turnWidth / 2), turn.Y, turnHeight, 0.022f, car.Paint("amber lamp"), -1);
                car.OnFace(Piece, At.X - (Size.X / 2), At.X + (Size.X / 2), At.Y, Size.Y, 0.022f, car.Paint(Paint), -1);
                car.OnFace("ReverseLights", At.X + Reverse.X - 0.06f, At.X + Reverse.X + 0.06f, At.Y + Reverse.Y, MathF.Min(Size.Y, 0.07f), 0.02f, car.Paint("pale lamp"), -1);
                return;
            }

            car.Box(turnLight, new Vector3(turn, at.Z), new Vector3(turnWidth, turnHeight, 0.05f), car.Paint("amber lamp"), 0.01f);
            car.Box(Piece, at, new Vector3(Size, 0.05f), car.Paint(Paint), 0.012f);
            car.Box("ReverseLights", at + new Vector3(Reverse, 0), new Vector3(MathF.Min(Size.X, 0.14f), MathF.Min(Size.Y, 0.07f), 0.045f), car.Paint("pale lamp"), 0.01f);
        });
        car.Anchors["BrakeLightRight"] = at;
        car.Anchors["BrakeLightLeft"] = at with { X = -at.X };
    }
}
