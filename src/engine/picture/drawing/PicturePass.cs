namespace Tovan.Engine.Picture;

/// <summary>The parts of drawing a frame, in their order.</summary>
public enum PicturePass
{
    Shadow,
    Solid,
    Ground,
    Sky,
    Clear,
    Dust,
    Finish,
}
