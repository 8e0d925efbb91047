/*
 * Checks that a parent dot sums the dots below it and that a badge with nothing to count is
 * inactive. The first test builds a tree of one parent and two children, then changes the children
 * and records what the parent's listener hears.
 */
using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

public sealed class RedDotTests : FreshWorld
{
    private const ERedDotKeyType Hall = (ERedDotKeyType)101;
    private const ERedDotKeyType Mail = (ERedDotKeyType)102;
    private const ERedDotKeyType Friends = (ERedDotKeyType)103;

    [Fact]
    public void A_dot_above_counts_what_those_below_show()
    {
        RedDotMgr dots = RedDotMgr.Inst;
        dots.Build(new Dictionary<ERedDotKeyType, RedDotConfigData>
        {
            [Hall] = new() { Key = Hall, SwitchTips = false },
            [Mail] = new() { Key = Mail, ParentList = [Hall] },
            [Friends] = new() { Key = Friends, ParentList = [Hall] },
        });
        List<int> seen = [];
        dots.AddChanged(Hall, seen.Add);

        Assert.True(dots.SetCount(Mail, 2));
        Assert.True(dots.SetCount(Friends, 3));
        dots.RefreshDirty();
        Assert.True(dots.SetTips(Mail, false));

        // The listener starts at 0, hears 2, then 2 + 3 = 5, and 3 once Mail's tips are off and
        // its 2 no longer counts.
        Assert.Equal([0, 2, 5, 3], seen);
        using LogLines log = new();
        // Hall gets its number from its children, so setting it directly returns false and logs an
        // error.
        Assert.False(dots.SetCount(Hall, 1));
        Assert.False(dots.SetTips(Hall, false));
        Assert.Equal(2, log.Errors.Count);
    }

    [Fact]
    public void A_badge_stays_hidden_while_nothing_counts()
    {
        using LogLines log = new();
        SceneObject badge = new("Badge", typeof(RedDotBind));
        Assert.False(badge.ActiveSelf);
        Assert.Empty(log.Errors);
    }
}
