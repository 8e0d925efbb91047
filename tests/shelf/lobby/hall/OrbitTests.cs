/*
 * Checks a camera that circles a target through fed input. A drag turns the view, and the wheel or
 * two fingers change the distance. The camera glides to its new place, so Settle runs frames after
 * each gesture before angles and distance are read.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>A camera that a scene hangs on, to look at a thing from all sides.</summary>
public sealed class OrbitTests : FreshWorld
{
    [Fact]
    public void A_drag_turns_the_view_round_its_target_and_wheel_or_two_fingers_bring_it_closer()
    {
        // Has to come before anything is sent through Input.Feed.
        Input.Install();
        SceneObject target = new("Target");
        SceneObject eye = new("Eye");
        eye.Transform.Position = new Vector3(0, 0, -8);
        HallCameraController view = eye.AddComponent<HallCameraController>();
        view.Target = target.Transform;
        view.SetTargetDistance(8, forceToSet: true);

        // 360 pixels to the right give 90 degrees and 80 pixels in y give 20, so a pixel is a
        // quarter of a degree.
        Drag((100, 100), (460, 20));
        Assert.Equal((20f, 90f), (MathF.Round(view.CurrentAngles.X), MathF.Round(view.CurrentAngles.Y)));
        Assert.Equal(8, Vector3.Distance(eye.Transform.Position, target.Transform.Position), 0.01);
        // A quarter turn moves the eye from -z to -x. With the tilt of 20 degrees, 8 times its
        // cosine is about 7.5, hence the bound of -7.
        Assert.True(eye.Transform.Position.X < -7, $"{eye.Transform.Position}");

        // Two steps of the wheel bring the camera from 8 to 6.
        Input.Feed.Roll(2);
        Settle();
        Assert.Equal(6, view.CurrentDistance, 0.05);

        // Fingers that come down count from where they are; 100 pixels further apart are 2 m.
        Input.Feed.PressFinger(new Vector2(100, 100));
        Input.Feed.PressFinger(new Vector2(200, 100), 1);
        // This frame lets the camera see the fingers 100 pixels apart, so that only the change to
        // 200 counts.
        FrameLoop.RunFrame(0.02);
        Input.Feed.PressFinger(new Vector2(300, 100), 1);
        Settle();
        Assert.Equal(4, view.CurrentDistance, 0.05);
    }

    private static void Drag((float X, float Y) from, (float X, float Y) to)
    {
        Input.Feed.PressFinger(new Vector2(from.X, from.Y));
        // A frame between touch and move, so the camera has a starting point to measure the drag
        // from.
        FrameLoop.RunFrame(0.02);
        Input.Feed.PressFinger(new Vector2(to.X, to.Y));
        FrameLoop.RunFrame(0.02);
        Input.Feed.ReleaseFinger(new Vector2(to.X, to.Y));
        Settle();
    }

    private static void Settle()
    {
        // 100 frames of 0.02 s are two seconds, enough for the glide to end within the tolerances
        // used above.
        for (int i = 0; i < 100; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
