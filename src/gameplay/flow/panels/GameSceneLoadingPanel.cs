/*
 * Follows a preload through UpdatePreloadResProgress: each report moves the total bar smoothly to
 * the finished share, with the percent text read from the moving bar, and the report that
 * completes the count closes the panel.
 */
using Tovan.Core;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Shows how far a preload has come that somebody else runs and reports.</summary>
public sealed partial class GameSceneLoadingPanel
{
    private const float SecondsPerReport = 0.3f;

    protected override void Initialize()
    {
        ImgTotalProgress.FillAmount = 0;
        TextTotalProgressPercent.Value = LoadingTexts.Percent(0);
        ImgCurrentProgress.SceneObject.SetActive(false);
        TextCurAssetName.SceneObject.SetActive(false);
        this.Listen(UIEventName.UpdatePreloadResProgress, OnUpdatePreloadResProgress);
    }

    private void OnUpdatePreloadResProgress(int finishedCount, int totalCount)
    {
        Tween.KillAll(ImgTotalProgress);
        // Tested before the division, so a total of 0 closes the panel instead of dividing by it.
        if (finishedCount >= totalCount)
        {
            Close();
            return;
        }

        ImgTotalProgress.TweenFill((float)finishedCount / totalCount, SecondsPerReport)
            .OnStep(() => TextTotalProgressPercent.Value = LoadingTexts.Percent(ImgTotalProgress.FillAmount));
    }
}
