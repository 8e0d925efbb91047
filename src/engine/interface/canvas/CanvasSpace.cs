namespace Tovan.Engine.Interface;

/// <summary>Where a top canvas stands.</summary>
public enum CanvasSpace
{
    /// <summary>Over the whole window.</summary>
    Window,

    /// <summary>On a plane in the world, at its transform's place and scale.</summary>
    World,
}
