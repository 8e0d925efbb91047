using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>Signs that the scenes of the lessons may use.</summary>
public sealed class SignpostTests : FreshWorld
{
    [Theory]
    [InlineData(20, "20 m", 3, true)]
    [InlineData(85.4f, "85 m", 5.124f, true)]
    [InlineData(999.6f, "1.0 km", 6, true)]
    [InlineData(1500, "", 0, false)]
    public void A_signpost_says_how_far_its_place_is_and_grows_with_the_distance(float metres, string text, float scale, bool isSeen)
    {
        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        SceneObject place = new("Place");
        place.Transform.Position = new Vector3(0, 40, metres);
        SignpostPoint point = place.AddComponent<SignpostPoint>();
        point.Prefab = Assets.Load<SceneObject>("interface/parts/guide/Signpost");
        point.MaxDistance = 1200;
        for (int frame = 0; frame < 100; frame++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal(isSeen ? 1 : 0, point.UI!.content.Alpha, 0.01f);
        if (isSeen)
        {
            Assert.Equal(text, point.UI.distanceText!.Value);
            Assert.Equal(scale, point.UI.Transform.LocalScale.X, 0.01f);
        }
    }
}
