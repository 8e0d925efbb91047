/*
 * Computes the pixels of one square of land on the CPU and uploads them to a colour and a normal
 * texture. Paint first fills the ground in parallel, row by row, then lays the marks over it one
 * after another with Draw, and uploads last. The marks must come after the ground and in their
 * order, since each blends with the colours below it. Both textures take the same number of
 * pixels, so they must be squares of equal side.
 */
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.Terrain;

/// <summary>Paints a square of the land from its recipe: colours with their marks, and normals.</summary>
internal static class PagePainter
{
    private static readonly Vector3 s_sand = new(0.93f, 0.73f, 0.57f);

    /// <summary>
    /// The decals may be null only while the list of marks is empty; each mark is an index into
    /// their instances.
    /// </summary>
    public static void Paint(Rect place, Texture colours, Texture normals, PatchDecals? decals, List<int> marks)
    {
        int side = colours.Width;
        byte[] pixels = new byte[side * side * 4];
        byte[] slopes = new byte[pixels.Length];
        Land land = WorldLand.Land;
        Vector2 step = new Vector2(place.Width, place.Height) / side;
        // Rows can run side by side because each writes only its own pixels.
        Parallel.For(0, side, row =>
        {
            for (int column = 0; column < side; column++)
            {
                // Samples the middle of the pixel: a square 256 wide on 512 pixels has a step of
                // 0.5, so column 0 lies 0.25 from the corner.
                Vector2 at = new Vector2(place.X, place.Y) + (step * new Vector2(column + 0.5f, row + 0.5f));
                Vector4 kind = land.Relief?.GroundAt(at.X, at.Y) ?? default;
                int pixel = ((row * side) + column) * 4;
                Set(pixels, pixel, Vector3.Lerp(s_sand, kind.AsVector3(), Land.Rise(0.25f, 0.75f, kind.W)));
                // Bytes hold no negative numbers, so -1 to 1 is moved to 0 to 1; a part of 0 is
                // stored as 127.
                Set(slopes, pixel, (land.NormalAt(at.X, at.Y, MathF.Max(1, step.X)) + Vector3.One) / 2);
            }
        });
        foreach (int mark in marks)
        {
            Draw(decals!.Templates[decals.Instances[mark].Index], decals.Instances[mark].Matrix, place, step, pixels, side);
        }

        colours.SetPixels(pixels);
        normals.SetPixels(slopes);
    }

    /// <summary>
    /// Clamps before the cast, which cuts off fractions and would not keep larger values in range.
    /// Alpha is always 255, so a mark's own alpha acts only in the blend.
    /// </summary>
    private static void Set(byte[] pixels, int at, Vector3 colour)
    {
        colour = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;
        (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)colour.X, (byte)colour.Y, (byte)colour.Z, 255);
    }

    /// <summary>The mesh as it is seen from above.</summary>
    private static void Draw(DecalTemplate template, in Matrix4x4 pose, Rect place, Vector2 step, byte[] pixels, int side)
    {
        if (template.Mesh is not { } mesh || !mesh)
        {
            return;
        }

        Vector4 tint = template.Material is { } material && material.Has("_Colour") ? material.GetVector("_Colour") : Vector4.One;
        ReadOnlySpan<uint> indices = mesh.Indices;
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            Vector2 a = OnPage(mesh.Vertices[(int)indices[i]].Position, pose);
            Vector2 b = OnPage(mesh.Vertices[(int)indices[i + 1]].Position, pose);
            Vector2 c = OnPage(mesh.Vertices[(int)indices[i + 2]].Position, pose);
            // The first corner's colour serves for the whole triangle; nothing is blended between
            // corners.
            Vector4 colour = tint * Unpack(mesh.Vertices[(int)indices[i]].Colour);
            // Twice the signed area. Dividing by it below makes the test the same for both
            // windings, and a triangle with area 0 is skipped before any division.
            float area = Side(a, b, c);
            Vector2 low = Vector2.Clamp(Vector2.Min(a, Vector2.Min(b, c)), Vector2.Zero, new Vector2(side));
            // One is added because the cast cuts down and the end is exclusive: 3.2 becomes 4, so
            // pixel 3 is still visited.
            Vector2 high = Vector2.Clamp(Vector2.Max(a, Vector2.Max(b, c)) + Vector2.One, Vector2.Zero, new Vector2(side));
            for (int y = (int)low.Y; area != 0 && y < (int)high.Y; y++)
            {
                for (int x = (int)low.X; x < (int)high.X; x++)
                {
                    Vector2 at = new(x + 0.5f, y + 0.5f);
                    if (Side(a, b, at) / area >= 0 && Side(b, c, at) / area >= 0 && Side(c, a, at) / area >= 0)
                    {
                        int pixel = ((y * side) + x) * 4;
                        Vector3 below = new Vector3(pixels[pixel], pixels[pixel + 1], pixels[pixel + 2]) / 255;
                        Set(pixels, pixel, Vector3.Lerp(below, colour.AsVector3(), colour.W));
                    }
                }
            }
        }

        // Goes the opposite way to Paint, from the land to pixels: with the corner at 100 and a
        // step of 0.5, a map position of 110 is pixel 20.
        Vector2 OnPage(Vector3 point, in Matrix4x4 pose) => (Vectors.OnMap(Vector3.Transform(point, pose)) - new Vector2(place.X, place.Y)) / step;
    }

    /// <summary>
    /// The lowest byte becomes X and the highest W, which is the opacity: 0x80FF0000 gives (0, 0,
    /// 1, 0.5), the last part rounded.
    /// </summary>
    private static Vector4 Unpack(uint colour) => new Vector4(colour & 255, (colour >> 8) & 255, (colour >> 16) & 255, colour >> 24) / 255;

    private static float Side(Vector2 a, Vector2 b, Vector2 point) => ((b.X - a.X) * (point.Y - a.Y)) - ((b.Y - a.Y) * (point.X - a.X));
}
