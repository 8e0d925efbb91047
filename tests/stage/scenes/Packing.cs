/*
 * Sets three copies of one painted picture side by side to compare what packing does to them.
 * Paint makes the same pixels each time; the first copy stays as it is, the second is compressed
 * by the texture itself and the third by TextureCompressor. The log tells whether each packing
 * succeeded.
 */
using System.Numerics;
using ASTCEncoder;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Stage.Scenes;

/// <summary>A picture as it is, packed by the graphics card without its alpha, and packed with it.</summary>
public sealed class Packing : StageScene
{
    private const int Side = 256;

    public override void Build()
    {
        new SceneObject("Camera", typeof(Camera)) { Tag = "MainCamera" }.GetComponent<Camera>()!.Clear = CameraClear.Colour;
        SceneObject canvas = new("Canvas", typeof(RectTransform));
        canvas.AddComponent<Canvas>();
        Texture[] pictures = [Paint("As it is"), Paint("Packed"), Paint("Packed with alpha")];
        bool isPacked = pictures[1].Compress();
        // The fourth picture only serves as the compressor's second input and isn't shown.
        bool isPackedWithAlpha = new TextureCompressor(pictures[2], Paint("Normals")).Compress();
        for (int i = 0; i < pictures.Length; i++)
        {
            RectTransform place = new SceneObject(pictures[i].Name, typeof(RectTransform)).GetComponent<RectTransform>()!;
            place.SetParent(canvas.Transform, keepWorldPose: false);
            place.SizeDelta = new Vector2(400);
            // Centres at -420, 0 and 420 leave gaps of 20 between pictures 400 wide.
            place.AnchoredPosition = new Vector2((i - 1) * 420, 0);
            place.SceneObject.AddComponent<RawImage>().Texture = pictures[i];
        }

        Log.Info($"Packed: {isPacked}, with alpha: {isPackedWithAlpha}");
    }

    /// <summary>Soft colours, hard lines and a round hole: what blocks are bad at.</summary>
    private static Texture Paint(string name)
    {
        byte[] pixels = new byte[Side * Side * 4];
        for (int i = 0; i < Side * Side; i++)
        {
            Vector2 at = new Vector2(i % Side, i / Side) / Side;
            // A line in every 32nd column and row, starting with the first.
            bool isLine = i % Side % 32 == 0 || i / Side % 32 == 0;
            Colour colour = isLine ? new Colour(0.1f, 0.1f, 0.2f) : new Colour(at.X, 0.5f, at.Y);
            // Alpha is 0 up to 0.15 of the side from the middle, about 38 pixels, and reaches 1 at
            // 0.275, which gives the hole a soft rim.
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), (colour with { A = MathEx.Clamp01((Vector2.Distance(at, new Vector2(0.5f)) - 0.15f) * 8) }).ToBytes());
        }

        return new Texture(Side, Side, pixels) { Name = name };
    }
}
