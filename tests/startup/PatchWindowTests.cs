using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>What the loading window makes of the events it hears.</summary>
public sealed class PatchWindowTests : FirstScene
{
    public PatchWindowTests() => SceneObject.Instantiate(Assets.Load<SceneObject>("startup/PatchWindow")!).Name = "PatchWindow";

    private static string Percent => InWindow<Text>("Content/ProgressBar/ProgressText/TextTotalProgressPercent").Value;

    [Theory]
    [InlineData(0.567f, "56%")]
    [InlineData(0.29f, "29%")]
    [InlineData(1.5f, "100%")]
    public void Progress_is_shown_in_whole_percent(float progress, string shown)
    {
        Kernel.Event.Invoke(CoreEvent.STATIC_LOADING_PROGRESSING, progress);
        Assert.Equal(shown, Percent);
    }

    [Fact]
    public void The_bar_moves_by_itself_to_the_end_of_each_step()
    {
        Kernel.Event.Invoke(CoreEvent.PatchStatesChange, "First step");
        for (int i = 0; i < 12; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal("24%", Percent);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        Assert.Equal("25%", Percent);
    }

    [Fact]
    public void Two_failures_open_two_boxes_and_a_closed_one_is_used_again()
    {
        List<string> asked = [];
        Kernel.Event.AddListener(CoreEvent.UserTryInitializePackage, () => asked.Add("content"));
        Kernel.Event.AddListener(CoreEvent.UserTryFetchPackageVersion, () => asked.Add("version"));
        Kernel.Event.Invoke(CoreEvent.PackageInitializeFailed);
        Kernel.Event.Invoke(CoreEvent.FetchPackageVersionFailed);
        SceneObject[] boxes = Boxes;
        Assert.Equal(2, boxes.Length);

        boxes[0].GetComponentInChildren<Button>()!.Click();
        PressOk();
        Assert.Equal(["content", "version"], asked);

        Kernel.Event.Invoke(CoreEvent.PackageInitializeFailed);
        Assert.Contains(Assert.Single(Boxes), boxes);
    }
}
