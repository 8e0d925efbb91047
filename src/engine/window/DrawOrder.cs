namespace Tovan.Engine.Drawing;

/// <summary>Who draws when within <see cref="FramePhase.Draw"/>; the orders of its hooks.</summary>
public static class DrawOrder
{
    public const int Begin = -10_000;
    public const int World = 0;
    public const int DebugShapes = 500;
    public const int Interface = 1000;
    public const int Present = 10_000;
}
