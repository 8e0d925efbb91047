using System.Globalization;
using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One stunt in the column below the points.</summary>
public sealed class MulScoreItem : Component
{
    /// <summary>Seconds for which it can be read.</summary>
    private const double HideDelay = 1.5;

    /// <summary>Seconds after which it counts as in: a display that was hidden meanwhile plays no motion to its end.</summary>
    private const double LongestEntry = 1;

    private MulScoreItemParts _parts = null!;
    private Animator _animator = null!;
    private double _playedAt;

    public float MulScore { get; private set; }

    public bool AniPlayed { get; private set; }

    public bool AniEnd { get; private set; }

    /// <summary>Game time from which it may go.</summary>
    public double NeedHideTime { get; private set; }

    /// <summary>Its place in the column.</summary>
    public int ItemIndex { get; private set; }

    /// <summary>Its worth has been handed on.</summary>
    public bool StartHideFlag { get; set; }

    public void Reset(int index)
    {
        AniPlayed = AniEnd = StartHideFlag = false;
        NeedHideTime = 0;
        ItemIndex = index;
    }

    public void SetData(GoodGoodMulKey key)
    {
        MultiplyScorerConfig? row = GoodGoodSystem.SingletonNullable?.GetConfig(key);
        MulScore = row?.Mul ?? 0;
        _parts.Name.Value = string.IsNullOrEmpty(row?.LocalizationTerm) ? key.ToString() : Texts.Of(row.LocalizationTerm);
        _parts.Mul.Value = "+" + MulScore.ToString(CultureInfo.InvariantCulture);
        _parts.Mul.SetActive(MulScore > 0);
        bool hasIcon = !string.IsNullOrEmpty(row?.IconName);
        _parts.IconBg.SetActive(hasIcon);
        if (hasIcon)
        {
            _parts.Icon.Sprite = UIUtils.GetGoodGoodMulIcon(row!.IconName);
        }
    }

    public void PlayAni()
    {
        if (!AniPlayed)
        {
            AniPlayed = true;
            _playedAt = Clock.Time;
            _animator.SetTrigger("Play");
        }
    }

    [CalledByClip("Play")]
    public void OnAniOver()
    {
        AniEnd = true;
        NeedHideTime = Clock.Time + HideDelay;
    }

    protected override void OnFrame()
    {
        if (AniPlayed && !AniEnd && Clock.Time - _playedAt > LongestEntry)
        {
            OnAniOver();
        }
    }

    protected override void OnCreated()
    {
        _parts = new MulScoreItemParts(Transform);
        _animator = GetComponent<Animator>()!;
    }
}
