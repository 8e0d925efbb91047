using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Qavi;

/// <summary>One short message: it shows, stays for a moment and fades.</summary>
public partial class TipItem
{
    private const double ShortestSeconds = 1.5;
    private const double SecondsPerLetter = 0.06;
    private const float FadeSeconds = 0.5f;
    private const float Gap = 10;

    /// <param name="onComplete">Its time is over; whoever shows it takes it away.</param>
    public void ShowTip(string text, Action? onComplete = null)
    {
        tipTxt.Value = text;
        TipItemContent.SceneObject.SetActive(true);
        Stay(Math.Max(ShortestSeconds, text.Length * SecondsPerLetter), onComplete).Forget();
    }

    /// <summary>Makes room for newer ones.</summary>
    public void Move(int index)
    {
        Tween.KillAll(OwnerRectTransform);
        Tween.Number(
            () => OwnerRectTransform.LocalPosition.Y,
            y => OwnerRectTransform.LocalPosition = OwnerRectTransform.LocalPosition with { Y = y },
            (TipItemContent.Height + Gap) * index,
            FadeSeconds,
            OwnerRectTransform);
    }

    public Tween Fade() => Tween.Number(1, 0, FadeSeconds, alpha => CanvasGroup.Alpha = alpha, CanvasGroup);

    protected override void Initialize() => TipItemContent.SceneObject.SetActive(false);

    private async GameTask Stay(double seconds, Action? onComplete)
    {
        await GameTask.Delay(seconds, DestroyToken);
        onComplete?.Invoke();
    }
}
