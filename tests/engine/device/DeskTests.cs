using Tovan.Engine.Drawing;

namespace Tovan.Engine.Tests;

public class DeskTests
{
    /// <summary>Screens with a panel of 40 pixels above.</summary>
    [Theory]
    [InlineData(1280, 720, 1, true)]
    [InlineData(1366, 768, 1, true)]
    [InlineData(1920, 1080, 1, false)]
    [InlineData(1080, 1920, 1, true)] // on its side
    [InlineData(3840, 2160, 2, false)]
    [InlineData(5120, 1440, 1, false)]
    public void A_window_lies_whole_on_its_desk_with_its_title_bar(int screenWidth, int screenHeight, float scale, bool fills)
    {
        Desk desk = new(0, 40, screenWidth, screenHeight - 40, scale);
        (int width, int height, bool isWhole) = desk.UsualWindow;
        (int x, int y) = desk.PlaceFor(width, height);
        Assert.Equal(fills, isWhole);
        Assert.True(x >= 0 && x + width <= screenWidth && y >= 40 + (28 * scale) && y + height <= screenHeight, $"{width}x{height} at {x}, {y}");
        Assert.True(fills || (width * 9 == height * 16) || Math.Abs((width / 16f) - (height / 9f)) < 1);
        Assert.True(fills || height * 2 > screenHeight, "Too small to see.");
    }

    [Fact]
    public void A_window_that_is_too_large_can_still_be_taken_by_its_title_bar() => Assert.Equal((0, 80), new Desk(0, 40, 1280, 680).PlaceFor(1920, 1080));

    /// <summary>The screen is 1920 x 1080 and begins at 1280.</summary>
    [Theory]
    [InlineData(1300, 40, 1280, 720, true)]
    [InlineData(1000, 40, 1280, 720, true)] // a part of it hangs out
    [InlineData(100, 40, 1280, 720, false)] // it was on another one
    [InlineData(1280, 0, 2560, 1440, false)] // there was a larger one
    public void A_window_comes_back_only_to_a_screen_that_is_still_there(int x, int y, int width, int height, bool isThere) =>
        Assert.Equal(isThere, new WindowPlace(x, y, width, height, WindowState.Free).IsOn(1280, 0, 1920, 1080));
}
