/*
 * Checks box meshes, texture decoding and the lookup of screen features. The mesh test works out
 * face normals from the index triples, and the two texture tests send bytes through Texture.Decode
 * and look at the pixels that come back. The last test puts an entry into the static list
 * ScreenFeatures.All and takes it out again.
 */
using System.Numerics;
using SkiaSharp;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class PictureContentTests
{
    [Fact]
    public void Bevelled_boxes_turn_their_faces_outward_also_when_mirrored()
    {
        foreach (int side in (int[])[1, -1])
        {
            // A scale of -1 in x reverses the winding of a triangle, so the builder has to undo
            // that for the mirrored box.
            MeshBuilder builder = new() { Place = Matrix4x4.CreateScale(side, 1, 1) * Matrix4x4.CreateTranslation(5, 0, 0) };
            builder.Box(new Vector3(1, 2, 3), new Vector3(1, 2, 3), 0.1f, new Paint(0xFF0000));
            Mesh box = builder.Build();
            for (int i = 0; i < box.IndexCount; i += 3)
            {
                Vector3 a = box.Vertices[(int)box.Indices[i]].Position;
                Vector3 b = box.Vertices[(int)box.Indices[i + 1]].Position;
                Vector3 c = box.Vertices[(int)box.Indices[i + 2]].Position;
                // The cross product gives the face's normal. A box is convex, so that normal must
                // point away from the centre; a triangle without area gives 0 and fails too.
                Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), a - box.Bounds.Centre) > 0);
            }
        }
    }

    [Fact]
    public void A_picture_survives_the_way_through_png_and_rubbish_is_refused()
    {
        byte[] pixels = [255, 0, 0, 255, 0, 255, 0, 128, 0, 0, 255, 255, 10, 20, 30, 255];
        Texture? back = Texture.Decode(new Texture(2, 2, pixels).EncodePng());
        Assert.Equal(pixels, back!.ReadPixels());
        Assert.Null(Texture.Decode([1, 2, 3]));
    }

    /// <summary>Where the first pixel of the file is seen, in a picture that is stored 32 wide and 16 high.</summary>
    [Theory]
    [InlineData(1, 32, 0, 0)]
    [InlineData(2, 32, 31, 0)]
    [InlineData(3, 32, 31, 15)]
    [InlineData(4, 32, 0, 15)]
    [InlineData(5, 16, 0, 0)]
    [InlineData(6, 16, 15, 0)] // a phone held upright
    [InlineData(7, 16, 15, 31)]
    [InlineData(8, 16, 0, 31)]
    public void Photos_stand_upright_however_the_camera_was_held(byte orientation, int width, int x, int y)
    {
        using SKBitmap stored = new(32, 16);
        stored.Erase(SKColors.Black);
        // A block of 8 by 8, not one pixel, stays bright in the corner through lossy compression;
        // hence also the limit of 200 instead of 255.
        stored.Erase(SKColors.White, new SKRectI(0, 0, 8, 8));
        byte[] jpeg = stored.Encode(SKEncodedImageFormat.Jpeg, 95).ToArray();
        // The length 34 counts its own two bytes and the 32 after them.
        byte[] note = [0xFF, 0xE1, 0, 34, .. "Exif\0\0MM"u8, 0, 42, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0];

        Texture photo = Texture.Decode([.. jpeg[..2], .. note, .. jpeg[2..]])!;
        Assert.Equal(width, photo.Width);
        // Four bytes make a pixel, so this is its first channel. Orientation 7 reads ((31 * 16) +
        // 15) * 4 = 2044, in the last pixel of the turned picture.
        Assert.True(photo.ReadPixels()[((y * photo.Width) + x) * 4] > 200);
    }

    [Fact]
    public void A_feature_is_found_by_its_type_and_exact_name()
    {
        ShaderFeature tint = new("PoisonCircle", new Material("tint"));
        ScreenFeatures.All.Add(tint);
        Assert.Same(tint, ScreenFeatures.Find<ShaderFeature>("PoisonCircle"));
        Assert.Null(ScreenFeatures.Find<ShaderFeature>("poisoncircle"));
        ScreenFeatures.All.Remove(tint);
        Assert.Null(ScreenFeatures.Find<ScreenFeature>("PoisonCircle"));
    }
}
