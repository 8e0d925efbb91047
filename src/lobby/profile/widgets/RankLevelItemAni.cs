using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The large badge after a match: it shows how the rank has changed.</summary>
public sealed class RankLevelItemAni : RankLevelItem
{
    private const string Up = "Anim_RankLevelItem_Up";
    private const string Normal = "Anim_CommonItem_Normal";
    private const double SecondsBeforeStars = 0.333;
    private const double SecondsBetweenStars = 0.15;

    private RankUpParts _parts = null!;

    protected override bool HasArc => true;

    protected override int LowestLevel => 1;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new RankUpParts(transform);
    }

    /// <summary>From the shield of before to that of now.</summary>
    public void SetRankup(int beforeRankLevel)
    {
        _parts.Before.Sprite = UIUtils.GetRankLevelBigIcon(beforeRankLevel);
        Play(Up);
    }

    /// <summary>The stars come one after the other.</summary>
    public void SetStarup() => ShowStars().Forget();

    public void SetNoRankupLevelup() => Play(Normal);

    protected override string GetStarImg(RankLevelInfo row) => row.StarPath;

    protected override void SetconImg(RankLevelInfo row)
    {
        ShowShield(row.BigiconPath);
        _parts.FX_BigIcon.Sprite = UIUtils.GetRankLevelBigIcon(row);
    }

    private void Play(string motion) => _parts.Motion.Play(motion);

    private async GameTask ShowStars()
    {
        Play(Normal);
        if (UIUtils.RankLevel(_rankLevelId) is not { } row)
        {
            return;
        }

        RectTransform stars = Badge.Stars;
        foreach (Transform star in stars.CopyChildren())
        {
            star.SceneObject.SetActive(false);
        }

        await GameTask.Delay(SecondsBeforeStars);
        int first = GetOffset(row.StarCount);
        for (int i = first; i < Math.Min(first + row.StarCount, stars.ChildCount); i++)
        {
            if (!stars)
            {
                return;
            }

            stars.GetChild(i).SceneObject.SetActive(true);
            await GameTask.Delay(SecondsBetweenStars);
        }
    }
}
