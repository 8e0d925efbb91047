using Tovan.Engine;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>Settings share a curve by its file.</summary>
public class CurveAssetTests : FreshWorld
{
    [Fact]
    public void A_curve_is_read_from_its_file_and_shared()
    {
        string? usual = Assets.ContentFolder;
        DirectoryInfo folder = Directory.CreateTempSubdirectory("curve");
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "Boost.json"), """{ "type": "AnimationCurveScriptableObject", "curve": "straight 0 1; 10 3" }""");
            Assets.UseFolder(folder.FullName);
            AnimationCurveScriptableObject boost = Assets.Load<AnimationCurveScriptableObject>("Boost")!;
            Assert.Equal(2, boost.curve.Evaluate(5), 1e-5);
            Assert.Same(boost, Assets.Load<AnimationCurveScriptableObject>("Boost"));
        }
        finally
        {
            Assets.UseFolder(usual);
            folder.Delete(recursive: true);
        }
    }
}
