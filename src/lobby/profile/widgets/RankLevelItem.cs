using System.Numerics;
using cfg;
using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The badge of a rank: a shield below its stars.</summary>
public class RankLevelItem : UIItem
{
    private const int StarSlots = 5;

    // Stars in one line.
    private static readonly Vector2[] s_lineEven = [new(-120, 171), new(-50, 171), new(50, 171), new(120, 171), new(149, 171)];
    private static readonly Vector2[] s_lineOdd = [new(-149, 171), new(-70, 171), new(0, 171), new(70, 171), new(149, 171)];

    // Stars in an arc, for large badges.
    private static readonly Vector2[] s_arcEven = [new(-120, 155), new(-50, 170), new(50, 170), new(120, 155), new(149, 137)];
    private static readonly Vector2[] s_arcOdd = [new(-149, 137), new(-70, 172), new(0, 204), new(70, 172), new(149, 137)];

    protected RankLevelItemParts Badge { get; private set; } = null!;

    protected int _rankLevelId { get; private set; }

    protected virtual bool HasArc => false;

    protected virtual int LowestLevel => Const.MinRanLevel;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        Badge = new RankLevelItemParts(transform);
    }

    /// <param name="data">The rank's number; anything else changes nothing.</param>
    public override void UpdateData(object? data)
    {
        if (data is not int level || UIUtils.RankLevel(Math.Max(level, LowestLevel)) is not { } row)
        {
            return;
        }

        base.UpdateData(data);
        _rankLevelId = level;
        SetStars(row);
        SetconImg(row);
    }

    /// <summary>The first of so many stars that stand in the middle.</summary>
    protected static int GetOffset(int count) => count switch { 1 => 2, 2 or 3 => 1, _ => 0 };

    protected virtual string GetStarImg(RankLevelInfo row) => row.LittlestarPath;

    protected virtual void SetconImg(RankLevelInfo row) => ShowShield(row.IconPath);

    protected void ShowShield(string picture) => Badge.BigIcon.Sprite = UIUtils.Badge(picture);

    private void SetStars(RankLevelInfo row)
    {
        bool isOdd = row.StarCount % 2 == 1;
        Vector2[] places = HasArc ? isOdd ? s_arcOdd : s_arcEven : isOdd ? s_lineOdd : s_lineEven;
        int first = GetOffset(row.StarCount);
        for (int i = 0; i < Math.Min(StarSlots, Badge.Stars.ChildCount); i++)
        {
            Transform star = Badge.Stars.GetChild(i);
            star.SceneObject.SetActive(i >= first && i < first + row.StarCount);
            if (_rankLevelId != Const.MaxRankLevel && star.GetComponent<TovanImage>() is { } picture)
            {
                picture.Sprite = UIUtils.Badge(GetStarImg(row));
            }

            star.LocalPosition = new Vector3(places[i], 0);
        }
    }
}
