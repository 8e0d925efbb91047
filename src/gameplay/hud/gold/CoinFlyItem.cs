using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A coin with its worth: it springs up, stays for a moment and flies along a bow to where it is counted.</summary>
public sealed class CoinFlyItem : Component
{
    private const double SecondsBeforeFlight = 1.5;
    private const int PathPoints = 10;

    private Text CoinText = null!;
    private CanvasGroup _group = null!;
    private RectTransform _target = null!;
    private Action? _playCoinFlyAnimationAction;
    private Sequence? sequence;
    private CancellationTokenSource? _animCTS;

    // Seconds; the fading is counted from the start of the flight.
    private float _flyTime = 1.5f;
    private float _flyFadeStartTime = 0.8f;
    private float _flyFadeTime = 0.6f;

    public bool IsFly { get; private set; }

    public int Num { get; private set; }

    public static Vector3 GetBezierPoint(float t, Vector3 start, Vector3 center, Vector3 end) =>
        ((1 - t) * (1 - t) * start) + (2 * t * (1 - t) * center) + (t * t * end);

    public void SetFlyParam(float flyTime, float flyFadeStartTime, float flyFadeTime)
    {
        _flyTime = flyTime;
        _flyFadeStartTime = flyFadeStartTime;
        _flyFadeTime = flyFadeTime;
    }

    /// <param name="playCoinFlyAnimationAction">The coin has arrived.</param>
    /// <param name="isSumWritten">Where it starts stands how much it is: the coin flies alone, else it would cover those words.</param>
    /// <returns>Ends when the flight begins.</returns>
    public async GameTask PlayAnimation(int num, RectTransform target, Action? playCoinFlyAnimationAction, bool isSumWritten = false)
    {
        StopAnimation();
        _animCTS = new CancellationTokenSource();
        IsFly = false;
        Num = num;
        _group.Alpha = 1;
        _target = target;
        _playCoinFlyAnimationAction = playCoinFlyAnimationAction;
        CoinText.SceneObject.SetActive(!isSumWritten);
        if (!isSumWritten)
        {
            PlayTextAnimation(num);
        }

        await GameTask.Delay(SecondsBeforeFlight, _animCTS.Token);
        PlayCoinFlyAnimation();
    }

    public void StopAnimation()
    {
        sequence?.Kill();
        _animCTS?.Cancel();
        _animCTS = null;
    }

    protected override void OnCreated()
    {
        CoinText = SceneObject.GetComponentInChildren<Text>(includeInactive: true)!;
        _group = SceneObject.GetOrAddComponent<CanvasGroup>();
    }

    protected override void OnDestroyed() => StopAnimation();

    /// <summary>The number runs up while the coin grows.</summary>
    private void PlayTextAnimation(int target)
    {
        sequence = new Sequence(this)
            .Append(Transform.TweenScale(1.5f, 0.25f))
            .Append(Transform.TweenScale(1, 0.25f))
            .Insert(0, Tween.Whole(static () => 0, number => CoinText.Value = Coins.Change(number), target, 0.2f, this));
    }

    private void PlayCoinFlyAnimation()
    {
        IsFly = true;
        Transform.SetParent(_target);
        Vector3 start = Transform.LocalPosition;
        Vector3 center = new(start.X / 2, start.Y, start.Z);
        Span<Vector3> way = stackalloc Vector3[PathPoints];
        for (int i = 0; i < PathPoints; i++)
        {
            way[i] = GetBezierPoint((i + 1f) / PathPoints, start, center, default);
        }

        sequence = new Sequence(this)
            .Append(Transform.TweenLocalPath(way, _flyTime).With(Ease.CubicIn))
            .Insert(_flyFadeStartTime, _group.TweenAlpha(0, _flyFadeTime).With(Ease.QuintIn))
            .AppendCall(Land);
    }

    private void Land()
    {
        SceneObject.SetActive(false);
        IsFly = false;
        _playCoinFlyAnimationAction?.Invoke();
    }
}
