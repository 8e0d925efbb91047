using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>A film as this client shows it: one still with a caption, for as long as the film would run.</summary>
public sealed class VideoClip : DataAsset
{
    public string Caption { get; set; } = "";

    public Texture? Still { get; set; }

    /// <summary>Seconds.</summary>
    public float Duration { get; set; } = 3;
}
