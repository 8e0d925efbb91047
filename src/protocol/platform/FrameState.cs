namespace Tovan.Protocol;

/// <summary>What stands at the front of the bytes received so far.</summary>
public enum FrameState
{
    /// <summary>The rest of the frame is still on its way.</summary>
    Partial,
    Whole,

    /// <summary>No frame begins like this, and none can be found behind it: the connection is of no more use.</summary>
    Broken,
}
