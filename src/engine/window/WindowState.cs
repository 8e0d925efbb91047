namespace Tovan.Engine.Drawing;

/// <summary>How much of its screen a window has. The numbers are stored.</summary>
public enum WindowState
{
    Free = 0,
    Maximised = 1,

    /// <summary>All of it, without title and panels.</summary>
    Whole = 2,
}
