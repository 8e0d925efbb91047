namespace Tovan.Engine.Picture;

/// <summary>The meshes of one level of detail.</summary>
[ContentRecord]
public sealed class DetailLevel
{
    /// <summary>The part of the picture's height that the object must fill for this level.</summary>
    public float LeastHeight { get; set; }

    public MeshRenderer[] Renderers { get; set; } = [];
}
