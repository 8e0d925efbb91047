/*
 * Feeds key and finger events into the input and checks what game code reads from it, frame by
 * frame. Each test begins with FrameLoop.Reset and Input.Install, because loop and input are
 * reached through static members and so are shared between tests. Events then enter through
 * Input.Feed, and FrameLoop.RunFrame advances the time by the given seconds before their effect is
 * read.
 */
using System.Numerics;

namespace Tovan.Engine.Tests.Interface;

public class InputTests
{
    private sealed class Driver : Component
    {
        public List<string> Said { get; } = [];

        protected override void OnPhysicsStep() => Note("step");

        protected override void OnFrame() => Note("frame");

        private void Note(string when)
        {
            // Moments without a sign of the key leave no entry, so the list also proves that
            // nobody saw the press twice.
            if (Input.IsHeld(Key.Space) || Input.WasPressed(Key.Space) || Input.WasReleased(Key.Space))
            {
                Said.Add($"{when}{(Input.IsHeld(Key.Space) ? " held" : "")}{(Input.WasPressed(Key.Space) ? " pressed" : "")}{(Input.WasReleased(Key.Space) ? " released" : "")}");
            }
        }
    }

    [Fact]
    public void The_shortest_press_reaches_the_next_physics_step_once()
    {
        FrameLoop.Reset();
        Input.Install();
        Driver driver = new SceneObject("Driver").AddComponent<Driver>();
        FrameLoop.RunFrame(0.02);
        // Both events fall between two frames: the key is up again before the next one begins, yet
        // it must still read as held there.
        Input.Feed.Press(Key.Space);
        Input.Feed.Release(Key.Space);

        FrameLoop.RunFrame(0.001); // too short for a step of its own
        FrameLoop.RunFrame(0.001);
        // Long enough for a step, which still gets the press that an earlier frame has already
        // reported.
        FrameLoop.RunFrame(0.04);

        Assert.Equal("frame held pressed released, step held pressed released", string.Join(", ", driver.Said));
    }

    [Fact]
    public void The_mouse_is_finger_zero_and_keys_move_the_axes()
    {
        FrameLoop.Reset();
        Input.Install();
        Input.Feed.PressFinger(new Vector2(10, 10));
        Input.Feed.Press(Key.A);
        Input.Feed.Press(Key.Up);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((TouchPhase.Began, true, -1f, 1f), (Input.Touches[0].Phase, Input.IsHeld(Key.MouseLeft), Input.Axis("Horizontal"), Input.Axis("Vertical")));

        // The finger travels 40 units, from 10 to 50, which the axis reports as 2.
        Input.Feed.PressFinger(new Vector2(50, 10));
        FrameLoop.RunFrame(0.02);
        Assert.Equal((TouchPhase.Moved, 2f), (Input.Touches[0].Phase, Input.Axis("Mouse X")));

        Input.Feed.ReleaseFinger(new Vector2(50, 10));
        FrameLoop.RunFrame(0.02);
        Assert.Equal(TouchPhase.Ended, Input.Touches[0].Phase);
        // An ended touch stays listed for one frame and is gone in the next.
        FrameLoop.RunFrame(0.02);
        Assert.Empty(Input.Touches);
    }

    [Theory]
    [InlineData(Key.KeypadEnter, Key.Enter)]
    [InlineData(Key.KeypadAdd, Key.Equal)]
    [InlineData(Key.KeypadSubtract, Key.Minus)]
    public void The_number_pad_has_some_keys_once_more(Key pressed, Key meant)
    {
        FrameLoop.Reset();
        Input.Install();
        Input.Feed.Press(pressed);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((true, true, true), (Input.WasPressed(meant), Input.IsHeld(meant), Input.WentDown(meant)));
        Input.Feed.Release(pressed);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((true, false), (Input.WasReleased(meant), Input.IsDown(meant)));
    }

    [Fact]
    public void Any_key_counts_as_a_sign_of_life()
    {
        FrameLoop.Reset();
        Input.Install();
        Clock.SkipRealTime(600);
        Assert.True(Input.SecondsSinceAny >= 600);
        // W is never released, so it is still held during the second wait below.
        Input.Feed.Press(Key.W);
        FrameLoop.RunFrame(0.02);
        Assert.InRange(Input.SecondsSinceAny, 0, 5);

        // A driver who keeps the throttle down for ten minutes is no idler.
        Clock.SkipRealTime(600);
        FrameLoop.RunFrame(0.02);
        Assert.InRange(Input.SecondsSinceAny, 0, 5);
    }
}
