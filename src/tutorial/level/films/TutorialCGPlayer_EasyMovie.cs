/*
 * Builds film paths but loads and plays nothing: its tasks are complete when they are returned, so
 * whoever awaits a film goes straight on.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Vantorra.Logic.Tutorial;

/// <summary>Only knows where films would lie: nothing is shown, and each is over at once.</summary>
public sealed class TutorialCGPlayer_EasyMovie : Component, ITutorialCGPlayer
{
    public void Init()
    {
    }

    public void SetRawImage(RawImage? rawImage)
    {
    }

    public string GetCGPath(string videoName) => $"Videos/{videoName}.mp4";

    public GameTask PreloadCG(IReadOnlyList<string> cgPathList)
    {
        // More than one path only brings an error into the log; the caller gets a completed task
        // all the same.
        if (cgPathList.Count > 1)
        {
            Core.Log.Error("EasyMovie在Android手机上只能同时放一个视频,问题待解决.");
        }

        return GameTask.Completed;
    }

    public void UnloadCG(IReadOnlyList<string> cgPathList)
    {
    }

    public GameTask PlayCG(string cgPath, bool autoHide, float maxTime) => GameTask.Completed;

    public void ClearCG()
    {
    }
}
