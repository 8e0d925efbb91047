/*
 * Plays videos through a pool of VideoPlayer objects. PreloadCG loads a clip and gives it a
 * player, from the free stack or newly made, and UnloadCG empties the player and puts it back.
 * PlayCG hands the player to the VideoPlayerController, which shows its picture, and waits until
 * it stops. Init has to run before a picture is set or a film is loaded.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace Vantorra.Logic.Tutorial;

/// <summary>Plays films that are videos, over everything.</summary>
public sealed class TutorialCGPlayer_Video : Component, ITutorialCGPlayer
{
    private readonly Dictionary<string, VideoPlayer> _videoPlayerDict = [];
    /// <summary>
    /// Players that are stopped, inactive and without a clip. A player is never here and in
    /// _videoPlayerDict at once.
    /// </summary>
    private readonly Stack<VideoPlayer> _free = [];
    private VideoPlayerController _videoPlayerController = null!;
    private SceneObject? _poolRoot;

    public void Init()
    {
        // Called from OnCreated and by the manager, in whichever order; the second call changes
        // nothing.
        if (_poolRoot is null)
        {
            _videoPlayerController = SceneObject.GetOrAddComponent<VideoPlayerController>();
            _poolRoot = Transform.Find("Pool")?.SceneObject ?? SceneObject.AddChild("Pool");
        }
    }

    public void SetRawImage(RawImage? rawImage) => _videoPlayerController.OwnRawImage = rawImage;

    public string GetCGPath(string videoName) => $"Assets/Vantorra/BundleResources/Tutorial/Video/{videoName}.mp4";

    public async GameTask PreloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            // This component may have been destroyed during the loading; then the clip is dropped
            // and no player is made for it.
            if (!_videoPlayerDict.ContainsKey(path) && await Core.Inst.Assets!.LoadAsync<VideoClip>(path) is { } clip && this)
            {
                VideoPlayer video = _free.TryPop(out VideoPlayer? used) ? used : _poolRoot!.AddChild("Video").AddComponent<VideoPlayer>();
                video.SceneObject.SetActive(true);
                video.Clip = clip;
                _videoPlayerDict[path] = video;
            }
        }
    }

    public void UnloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            // A player that has been destroyed leaves the table but does not go back into the
            // pool.
            if (_videoPlayerDict.Remove(path, out VideoPlayer? video) && video)
            {
                video.Stop();
                video.Clip = null;
                video.SceneObject.SetActive(false);
                _free.Push(video);
            }
        }
    }

    public async GameTask PlayCG(string cgPath, bool autoHide, float maxTime)
    {
        await PreloadCG([cgPath]);
        if (!_videoPlayerDict.TryGetValue(cgPath, out VideoPlayer? video))
        {
            return;
        }

        _videoPlayerController.OwnVideoPlayer = video;
        _videoPlayerController.Play();
        // Unloading the film stops its player and so ends this wait, too. If Play only logged an
        // error and nothing runs, the wait is over at once.
        await GameTask.While(() => video is { IsDestroyed: false, IsPlaying: true });
    }

    /// <summary>Videos stay until each is unloaded.</summary>
    public void ClearCG()
    {
    }

    protected override void OnCreated() => Init();
}
