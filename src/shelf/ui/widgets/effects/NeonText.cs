using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Qavi;

/// <summary>Tells the glow material of a text where the text stands, so that the glow can spread from its middle.</summary>
public sealed class NeonText : Component
{
    private static readonly int ID_CenterScale = Material.PropertyId("_CenterScale");

    /// <summary>In sizes of the text.</summary>
    public Vector2 Offset { get; set; }

    protected override void OnLateFrame()
    {
        if (GetComponent<Text>() is not { Material: { } material } text)
        {
            return;
        }

        Vector2 size = new(text.Layout.Width, text.Layout.Height);
        Vector3 middle = Transform.TransformPoint(new Vector3(text.Rect.Rect.Centre, 0));
        Vector2 corner = new Vector2(middle.X, middle.Y) - (size / 2) + (size * Offset);
        material.SetVector(ID_CenterScale, new Vector4(corner, size.X, size.Y));
    }
}
