using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class PictureContentTests
{
    [Fact]
    public void Bevelled_boxes_turn_their_faces_outward_also_when_mirrored()
    {
        foreach (int side in (int[])[1, -1])
        {
            MeshBuilder builder = new() { Place = Matrix4x4.CreateScale(side, 1, 1) * Matrix4x4.CreateTranslation(5, 0, 0) };
            builder.Box(new Vector3(1, 2, 3), new Vector3(1, 2, 3), 0.1f, new Paint(0xFF0000));
            Mesh box = builder.Build();
            for (int i = 0; i < box.IndexCount; i += 3)
            {
                Vector3 a = box.Vertices[(int)box.Indices[i]].Position;
                Vector3 b = box.Vertices[(int)box.Indices[i + 1]].Position;
                Vector3 c = box.Vertices[(int)box.Indices[i + 2]].Position;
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
