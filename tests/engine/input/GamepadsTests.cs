namespace Tovan.Engine.Tests;

public class GamepadsTests
{
    private static readonly float[] s_rest = [0, 0, 0, 0, -1, -1];

    private readonly Gamepads _pads = new();

    /// <summary>Wheels without a map report 0 for their pedals, those with one perhaps both at full; pads tremble.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0.02f)]
    [InlineData(-1, 0.02f)]
    public void A_device_that_nobody_touches_presses_nothing(float pedals, float trembling)
    {
        Hold(0, [0.1f, 0, 0, 0, 0, 0]); // the window knows the axes a frame later than the device
        for (int frame = 0; frame < 100; frame++)
        {
            Hold(0, [0.1f, 0, 0, 0, pedals, pedals - (frame % 2 * trembling)]);
        }

        Assert.Equal((0, 0, 0), (_pads.Axis(PadAxis.LeftX), _pads.Axis(PadAxis.LeftTrigger), _pads.Axis(PadAxis.RightTrigger)));
    }

    [Fact]
    public void The_pad_that_was_touched_last_counts_alone()
    {
        Settle(0);
        Settle(1);
        Hold(0, [0, 0, 0, 0, -1, 1]);
        Assert.Equal(1, _pads.Axis(PadAxis.RightTrigger));

        Hold(1, s_rest, Key.PadEast);
        Assert.Equal((true, 0), (_pads.IsDown(Key.PadEast), _pads.Axis(PadAxis.RightTrigger)));

        // The first is still held, which is no new touch; a worn stick that comes back to its middle is none either.
        Hold(0, [0.1f, 0, 0, 0, -1, 1]);
        Assert.True(_pads.IsDown(Key.PadEast));
        Hold(0, [-0.6f, 0, 0, 0, -1, 1]);
        Assert.Equal((false, -0.6f, 1), (_pads.IsDown(Key.PadEast), _pads.Axis(PadAxis.LeftX), _pads.Axis(PadAxis.RightTrigger)));

        _pads.Remove(0);
        Assert.Equal((false, 0), (_pads.IsDown(Key.PadEast), _pads.Axis(PadAxis.LeftX)));
        Hold(1, s_rest, Key.PadSouth);
        Assert.True(_pads.IsDown(Key.PadSouth));
    }

    private void Settle(int device)
    {
        for (int frame = 0; frame < 10; frame++)
        {
            Hold(device, s_rest);
        }
    }

    private void Hold(int device, float[] axes, Key button = Key.None) => _pads.Take(device, axes, button == Key.None ? 0 : Gamepads.Bit(button));
}
