using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.UI.Tests;

public sealed class BinderTests : FreshWorld
{
    [Fact]
    public void A_text_shows_its_values_from_the_start_and_follows_them()
    {
        using LogLines log = new();
        ScreenParts screen = new(new UIData("Have", new UIDataValueInt { Value = 3 }), new UIData("Need", new UIDataValueFloat { Value = 2.5f }));
        Text text = screen.Add<Text>("Txt");
        UIDataBindText bind = text.SceneObject.AddComponent<UIDataBindText>();
        bind.Data = "Have,Need";
        bind.Format = "{0}/{1}";
        screen.Open();
        Assert.Equal("3/2.5", text.Value);

        screen.Data.FindDataValue<UIDataValueInt>("Have")!.SetValue(4);
        Assert.Equal("4/2.5", text.Value);

        bind.Format = "{2}";
        screen.Data.FindDataValue<UIDataValueInt>("Have")!.SetValue(5);
        Assert.Equal("4/2.5", text.Value);
        Assert.Equal(2, log.Errors.Count);
    }

    [Fact]
    public void A_nested_screen_is_bound_by_its_own_table()
    {
        using LogLines log = new();
        ScreenParts outer = new(new UIData("Name", new UIDataValueString { Value = "outer" }));
        ScreenParts inner = new(new UIData("Name", new UIDataValueString { Value = "inner" }));
        Text text = inner.Add<Text>("Txt");
        text.SceneObject.AddComponent<UIDataBindText>().Data = "Name";
        inner.Root.Transform.SetParent(outer.Root.Transform, keepWorldPose: false);
        inner.Open();
        outer.Open().Data.InitDataTable();

        Assert.Equal("inner", text.Value);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_slider_that_only_climbs_goes_round_through_the_top()
    {
        ScreenParts screen = new(new UIData("Share", new UIDataValueFloat { Value = 8 }));
        Slider slider = screen.Add<Slider>("Bar");
        slider.Max = 10;
        UIDataBindSlider bind = slider.SceneObject.AddComponent<UIDataBindSlider>();
        (bind.Data, bind.TweenSpeed, bind.TweenType) = ("Share", 50, ETweenType.IncreaseOnly);
        screen.Open();
        Assert.Equal(8, slider.Value);

        screen.Data.FindDataValue<UIDataValueFloat>("Share")!.SetValue(2);
        List<float> seen = [];
        for (int i = 0; i < 6; i++)
        {
            FrameLoop.RunFrame(0.02);
            seen.Add(slider.Value);
        }

        Assert.Equal([9, 0, 1, 2, 2, 2], seen);
    }

    [Fact]
    public void A_click_raises_the_event_then_asks_for_its_sound()
    {
        List<string> heard = [];
        UIEventBindClick.ClickEvent = click => heard.Add("sound " + click.AudioName);
        ScreenParts screen = new();
        UIEventP1<int> buy = new("EventBuy") { AllEventParamType = [EUIEventParamType.Int] };
        screen.Events.EventDic["EventBuy"] = buy;
        buy.Add(count => heard.Add("buy " + count));
        Button button = screen.Add<Button>("BtnBuy");
        UIEventBindClickInt bind = button.SceneObject.AddComponent<UIEventBindClickInt>();
        (bind.EventName, bind.ExtraParam, bind.AudioName) = ("EventBuy", 3, "coin");
        screen.Open();

        ScreenParts.Click(button);
        button.IsInteractable = false;
        ScreenParts.Click(button);

        Assert.Equal(["buy 3", "sound coin"], heard);
        UIEventBindClick.ClickEvent = null;
    }

    [Fact]
    public void A_control_raises_nothing_while_its_binder_is_off()
    {
        ScreenParts screen = new();
        UIEventP1<float> volume = new("EventVolume") { AllEventParamType = [EUIEventParamType.Float] };
        screen.Events.EventDic["EventVolume"] = volume;
        List<float> heard = [];
        volume.Add(heard.Add);
        Slider slider = screen.Add<Slider>("Volume");
        UIEventBindSlider bind = slider.SceneObject.AddComponent<UIEventBindSlider>();
        bind.EventName = "EventVolume";
        screen.Open();

        slider.Value = 0.25f;
        bind.Enabled = false;
        slider.Value = 0.5f;
        bind.Enabled = true;
        screen.Events.InitEventTable();
        slider.Value = 0.75f;

        Assert.Equal([0.25f, 0.75f], heard);
    }
}
