namespace Tovan.CoreDefines.Enums;

/// <summary>What a zone of the streamed world consists of.</summary>
public enum EStreamer
{
    /// <summary>One template instance.</summary>
    Normal = 0,

    /// <summary>A tree-data asset.</summary>
    Tree = 1,

    /// <summary>A scene-object file.</summary>
    BinaryFile = 2,
}
