/*
 * Joins one video player to one picture. Each setter looks for the other side, so they may be set
 * in either order. Play starts the video only when both are there and logs an error otherwise, and
 * the end of the current video is passed on through OnVideoPlayEnd.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>Brings a running video into a picture of the interface.</summary>
public sealed class VideoPlayerController : Component
{
    private VideoPlayer? _videoPlayer;
    private RawImage? _rawImage;

    public Action<VideoPlayer>? OnVideoPlayEnd { get; set; }

    [Transient]
    public VideoPlayer? OwnVideoPlayer
    {
        get => _videoPlayer;
        set
        {
            // The former player is let go first. Otherwise one that was replaced would still
            // report its end here, and one set twice would report it twice.
            _videoPlayer?.Ended -= TellEnd;
            _videoPlayer = value;
            _videoPlayer?.Ended += TellEnd;
            _rawImage?.Texture = value?.Picture;
        }
    }

    [Transient]
    public RawImage? OwnRawImage
    {
        get => _rawImage;
        set
        {
            _rawImage?.Texture = null;
            _rawImage = value;
            _rawImage?.Texture = _videoPlayer?.Picture;
        }
    }

    public void Play()
    {
        if (_videoPlayer.OrNone() is not { } video)
        {
            Core.Log.Error("VideoPlayer is null");
        }
        else if (_rawImage.OrNone() is null)
        {
            Core.Log.Error("RawImage is null");
        }
        else
        {
            video.Play();
        }
    }

    /// <summary>
    /// Goes through the setters, so that the handler leaves the video and the picture loses its
    /// texture.
    /// </summary>
    protected override void OnDestroyed() => (OwnVideoPlayer, OwnRawImage) = (null, null);

    private void TellEnd(VideoPlayer video) => OnVideoPlayEnd?.Invoke(video);
}
