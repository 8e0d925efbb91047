using QaviBind;

namespace Tovan.UI.Tests;

public sealed class UIEventTests : FreshWorld
{
    [Fact]
    public void Handlers_run_in_order_and_a_failing_one_holds_up_nobody()
    {
        using LogLines log = new();
        UIEventP1<int> zoom = new("EventZoom");
        List<string> heard = [];
        zoom.Add(v => heard.Add("a" + v));
        zoom.Add(_ => throw new InvalidOperationException("broken"));
        zoom.Add(v => heard.Add("c" + v));

        zoom.Invoke(7);

        Assert.Equal(["a7", "c7"], heard);
        Assert.Contains(log.All, static line => line.Contains("broken"));
    }

    [Fact]
    public void Handlers_may_come_and_go_while_the_event_is_raised()
    {
        UIEventP0 tap = new("EventTap");
        List<string> heard = [];
        UIEventHandleP0? second = null;
        UIEventHandleP0 first = null!;
        first = tap.Add(() =>
        {
            heard.Add("first");
            tap.Remove(first);
            tap.Remove(second);
            tap.Add(() => heard.Add("added"));
        });
        second = tap.Add(() => heard.Add("removed too early"));
        tap.Add(() => heard.Add("third"));

        tap.Invoke();
        Assert.Equal(["first", "third", "added"], heard);

        heard.Clear();
        tap.Invoke();
        Assert.Equal(["third", "added"], heard);
    }

    [Fact]
    public void A_cleared_event_warns_and_its_handles_serve_again()
    {
        using LogLines log = new();
        UIEventP1<bool> toggle = new("EventToggle");
        UIEventHandleP1<bool> handle = toggle.Add(_ => Assert.Fail("cleared"));

        Assert.True(toggle.Clear());
        Assert.False(toggle.Clear());
        toggle.Invoke(true);

        Assert.Equal("EventToggle 未绑定任何事件", Assert.Single(log.All));
        Assert.Same(handle, new UIEventP1<bool>("Other").Add(null));
    }

    [Fact]
    public void An_event_made_from_a_layout_takes_only_its_own_argument_types()
    {
        using LogLines log = new();
        UIEventBase made = UIEventBaseHelper.CreatorUIEventBase("EventSpeed", [EUIEventParamType.Float])!;
        float heard = 0;
        UIEventBaseHelper.AddEvent<float>(made, v => heard = v);

        UIEventBaseHelper.Invoke(made, 3);
        UIEventBaseHelper.Invoke(made, 2.5f);

        Assert.Equal(2.5f, heard);
        Assert.Equal("调用 当前事件 EventSpeed 参数不一致 -- 当前使用参数: Int32 请使用: 参数个数:1 , Float", Assert.Single(log.Errors));
        Assert.Null(UIEventBaseHelper.CreatorUIEventBase("Six", new EUIEventParamType[6]));
    }

    [Fact]
    public void Raising_an_event_allocates_nothing()
    {
        UIEventP2<int, float> move = new("EventMove");
        int sum = 0;
        move.Add((a, _) => sum += a);
        move.Add((a, _) => sum += a);
        Assert.Equal(0, Allocations.Of(() => move.Invoke(1, 2)));
    }
}
