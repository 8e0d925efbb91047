using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Qavi;

/// <summary>Tells the neon light of a text where the text stands, so that it is brightest in the middle. Texts that share their effect share the place.</summary>
public sealed class NeonText : Component
{
    private static readonly int ID_CenterScale = Material.PropertyId("_CenterScale");

    /// <summary>In sizes of the text.</summary>
    public Vector2 Offset { get; set; }

    protected override void OnLateFrame()
    {
        if (GetComponent<Text>() is not { Effect: { } effect } text || Canvas.RootOf(Transform) is not { } canvas)
        {
            return;
        }

        Rect room = text.Rect.Rect;
        Vector2 size = new(text.Layout.Width, text.Layout.Height);
        float spare = room.Width - size.X;
        float left = (text.Alignment & TextAlignment.Left) != 0 ? 0 : (text.Alignment & TextAlignment.Right) != 0 ? spare : spare / 2;
        Vector2 corner = new(room.X + left, room.Y + room.Height - text.TopOffset(room.Height) - size.Y);
        Vector2 from = text.Rect.LocalToScreen(corner, canvas);
        Vector2 seen = text.Rect.LocalToScreen(corner + size, canvas) - from;
        effect.SetVector(ID_CenterScale, new Vector4(from + (seen * Offset), seen.X, seen.Y));
    }
}
