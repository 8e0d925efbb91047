using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Tells for a moment that somebody has come. Whoever shows it takes it away again.</summary>
public partial class JoinTip
{
    private const double SecondsToRead = 1;
    private const float FadeSeconds = 2;
    private const float MoveSeconds = 0.5f;
    private const float Gap = 10;

    private Action? _onComplete;

    public void ShowTip(string text, Action? onComplete = null)
    {
        tipTxt.Value = text;
        _onComplete = onComplete;
        Stay().Forget();
    }

    public void SetOnComplete(Action? onComplete) => _onComplete = onComplete;

    /// <summary>Makes room for newer ones.</summary>
    public void Move(int index) =>
        Tween.Number(
            () => OwnerRectTransform.LocalPosition.Y,
            y => OwnerRectTransform.LocalPosition = OwnerRectTransform.LocalPosition with { Y = y },
            (tipTxt.Rect.Height + Gap) * index,
            MoveSeconds,
            OwnerRectTransform);

    private async GameTask Stay()
    {
        await GameTask.Delay(SecondsToRead, DestroyToken);
        Fade();
    }

    private void Fade()
    {
        Fade(tipTxt);
        Fade(bg).OnEnd(() => _onComplete?.Invoke());
    }

    private static Tween Fade(Graphic part) => Tween.Number(part.Colour.A, 0, FadeSeconds, alpha => part.Colour = part.Colour with { A = alpha }, part);
}
