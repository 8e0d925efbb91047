namespace Tovan.Engine;

/// <summary>Shows a mouse button to the game frame by frame: each press is seen for one frame at least, however short it was.</summary>
public sealed class ButtonFrames
{
    // Presses that the system told of, less those that were shown.
    private int _owed;

    public bool IsDown { get; private set; }

    /// <param name="isDown">As the window knows it now.</param>
    /// <param name="presses">That the system told of since the last frame; it may tell a frame earlier or later than the window.</param>
    /// <returns>Whether the button changed, or is held.</returns>
    public bool Read(bool isDown, int presses)
    {
        bool wasDown = IsDown;
        _owed += presses;
        if (wasDown)
        {
            IsDown = isDown && _owed <= 0;
        }
        else if (isDown || _owed > 0)
        {
            IsDown = true;
            _owed--;
        }
        else
        {
            _owed = 0;
        }

        return IsDown || wasDown;
    }
}
