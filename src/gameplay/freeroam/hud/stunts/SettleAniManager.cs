using System.Globalization;
using System.Numerics;
using System.Text;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The end of a run: points and multiplier melt into the final score, which flies to where it is counted.</summary>
public sealed class SettleAniManager : Component
{
    /// <summary>Seconds after which nobody waits for the motion any more: a hidden display plays none.</summary>
    private const double LongestMotion = 2;

    // Seconds, and the size at the end of the flight.
    private const float FlyAniTime = 0.6f;
    private const float showTime = 1;
    private const float scaleValue = 0.3f;

    private readonly StringBuilder _digits = new();
    private Animator _animator = null!;
    private Text scoreText1 = null!;
    private Text scoreText2 = null!;
    private RectTransform scoreText1Root = null!;
    private SceneObject newRecordRtf = null!;
    private Image RatingImage = null!;
    private RectTransform rectTotal = null!;
    private RectTransform rectHighest = null!;
    private bool _calcOver;

    public void Init(RectTransform total, RectTransform highest)
    {
        (rectTotal, rectHighest) = (total, highest);
        _animator = GetComponent<Animator>()!;
        scoreText1Root = (RectTransform)Transform.Find("Final/ScoreRoot")!;
        scoreText1 = scoreText1Root.SceneObject.GetComponentInChildren<Text>()!;
        scoreText2 = Transform.Find("Final/ScoreText2")!.GetComponent<Text>()!;
        newRecordRtf = Transform.Find("Final/NewRecord")!.SceneObject;
        RatingImage = Transform.Find("Final/Rating")!.GetComponent<Image>()!;
        Reset();
    }

    public void Reset()
    {
        newRecordRtf.SetActive(false);
        RatingImage.SceneObject.SetActive(false);
        scoreText2.SceneObject.SetActive(false);
    }

    /// <summary>One picture for each digit; nothing for no points.</summary>
    public string GetScoreRichText(uint score)
    {
        _digits.Clear();
        if (score > 0)
        {
            foreach (char digit in score.ToString(CultureInfo.InvariantCulture))
            {
                _digits.Append("<sprite=").Append(digit).Append('>');
            }
        }

        return _digits.ToString();
    }

    /// <param name="level">0 to 5.</param>
    public void SetScore(uint score, int level)
    {
        scoreText1.Value = scoreText2.Value = GetScoreRichText(score);
        RatingImage.Sprite = Tovan.Vantorra.TovanUIExtend.Common.UIUtils.GetGoodGoodRatingSprite(level);
    }

    /// <summary>The score has been counted together.</summary>
    [CalledByClip("CalcScore")]
    public void CalcluteScoreOver() => _calcOver = true;

    /// <param name="onFly">The flight begins.</param>
    public async GameTask PlaySettleAni(bool exceedHistory, Action onFly, CancellationToken token)
    {
        _calcOver = false;
        RatingImage.SceneObject.SetActive(true);
        _animator.SetTrigger("CalcScore");
        double end = Clock.Time + LongestMotion;
        await GameTask.Until(() => _calcOver || Clock.Time > end, token);
        newRecordRtf.SetActive(exceedHistory);
        await GameTask.Delay(showTime, token);
        onFly();
        RatingImage.SceneObject.SetActive(false);
        await Fly(exceedHistory, token);
        newRecordRtf.SetActive(false);
    }

    private async GameTask Fly(bool exceed, CancellationToken token)
    {
        RectTransform second = (RectTransform)scoreText2.Transform;
        scoreText2.SceneObject.SetActive(exceed);
        Vector3 start = scoreText1Root.Position;
        Vector3 start2 = second.Position;
        _animator.Enabled = false;
        try
        {
            for (float elapsed = 0; elapsed < FlyAniTime; elapsed += Clock.DeltaTime)
            {
                float p = elapsed / FlyAniTime;
                scoreText1Root.Position = Vector3.Lerp(start, rectTotal.Position, p);
                second.Position = Vector3.Lerp(start2, rectHighest.Position, p);
                scoreText1Root.LocalScale = second.LocalScale = Vector3.Lerp(Vector3.One, new Vector3(scaleValue, scaleValue, 1), p);
                await GameTask.NextFrame(token);
            }
        }
        finally
        {
            if (this)
            {
                scoreText1Root.Position = start;
                second.Position = start2;
                scoreText1Root.LocalScale = second.LocalScale = Vector3.One;
                scoreText2.SceneObject.SetActive(false);
                _animator.Enabled = true;
            }
        }
    }
}
