namespace Tovan.Vantorra.GamePlay;

/// <summary>A quarter of the screen.</summary>
public enum ScreenRegion
{
    TopLeft = 0,
    TopRight = 1,
    BotLeft = 2,
    BotRight = 3,
}
