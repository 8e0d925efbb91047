using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.TestDrive;

namespace Tovan.Content.Tests;

/// <summary>How finely the test drive draws follows from how fast the machine is.</summary>
public sealed class SteadyFramesTests : FreshWorld
{
    private readonly int _level = Quality.Number;

    [Fact]
    public void A_slow_machine_draws_more_simply_and_finely_again_when_it_has_room()
    {
        Quality.Number = 4;
        new SceneObject("Eye").AddComponent<SteadyFrames>();
        Run(20, 0.01);
        Run(1, 3);
        Run(20, 0.01);
        Assert.Equal(4, Quality.Number); // one slow frame says nothing

        Run(60, 0.06);
        Assert.InRange(Quality.Number, 0, 2);
        Run(6000, 0.01);
        Assert.Equal((4, 1f), (Quality.Number, WorldRenderer.RenderScale));
    }

    public override void Dispose()
    {
        Quality.Number = _level;
        WorldRenderer.RenderScale = 1;
        base.Dispose();
    }

    private static void Run(int frames, double seconds)
    {
        for (int i = 0; i < frames; i++)
        {
            FrameLoop.RunFrame(seconds);
        }
    }
}
