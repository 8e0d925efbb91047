namespace Tovan.Engine.Tests;

public sealed class ButtonFramesTests
{
    /// <summary>Each character is a frame. Window: the button is held (#) when the frame begins. System: presses heard since the last frame. Game: what it sees.</summary>
    [Theory]
    [InlineData(".....", "01000", ".#...")] // shorter than a frame
    [InlineData(".###.", "01000", ".###.")] // held
    [InlineData(".###.", "00100", ".###.")] // the window was faster than the system
    [InlineData("..##.", "01000", ".###.")] // and slower
    [InlineData("......", "020000", ".#.#..")] // a double click within one frame
    [InlineData(".###..", "010100", ".##.#.")] // let go and pressed again within one frame
    [InlineData(".##..#..", "00000000", ".##..#..")] // a system that tells nothing
    public void No_press_is_lost_and_none_is_made_up(string window, string system, string game)
    {
        ButtonFrames button = new();
        char[] seen = [.. window.Select((state, i) =>
        {
            button.Read(state == '#', system[i] - '0');
            return button.IsDown ? '#' : '.';
        })];
        Assert.Equal(game, new string(seen));
    }
}
