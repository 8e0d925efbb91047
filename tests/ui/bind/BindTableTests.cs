using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.UI.Tests;

public sealed class BindTableTests : FreshWorld
{
    [Fact]
    public void Names_that_a_screen_lacks_are_logged_and_give_none()
    {
        using LogLines log = new();
        ScreenParts screen = new(new UIData("Empty", null));
        screen.Components.AllBindDic["TipTxt"] = screen.Add<Text>("TipTxt");
        screen.Open();

        Assert.NotNull(screen.Components.FindComponent<Text>("TipTxt"));
        Assert.Null(screen.Components.FindComponent<Button>("BtnGone"));
        Assert.Throws<InvalidCastException>(() => screen.Components.FindComponent<Button>("TipTxt"));
        Assert.Null(screen.Data.FindDataValue<UIDataValueInt>("Empty"));
        Assert.Null(screen.Data.FindDataValue<UIDataValueInt>("Missing"));
        Assert.Null(screen.Events.FindEvent("EventGone"));

        Assert.Collection(
            log.Errors,
            static line => Assert.StartsWith(" Screen 组件表中没有这个组件 BtnGone", line),
            static line => Assert.StartsWith("Screen 数据没有初始化没有值 Empty", line),
            static line => Assert.StartsWith("Screen 未找到这个数据请检查 Missing", line));
    }

    [Fact]
    public void A_copy_of_a_screen_has_values_events_and_parts_of_its_own()
    {
        ScreenParts original = new(new UIData("Coins", new UIDataValueInt { Value = 5 }));
        original.Components.AllBindDic["TxtCoins"] = original.Add<Text>("TxtCoins");
        original.Events.EventDic["EventBuy"] = new UIEventP0("EventBuy");

        SceneObject copy = SceneObject.Instantiate(original.Root);
        copy.GetComponent<UIBindDataTable>()!.FindDataValue<UIDataValueInt>("Coins")!.SetValue(9);

        Assert.Equal(5, original.Data.FindDataValue<UIDataValueInt>("Coins")!.GetValue());
        Assert.NotSame(original.Events.FindEvent("EventBuy"), copy.GetComponent<UIBindEventTable>()!.FindEvent("EventBuy"));
        Assert.Same(copy, copy.GetComponent<UIBindComponentTable>()!.FindComponent("TxtCoins")!.Transform.Parent!.SceneObject);
    }

    [Fact]
    public void The_registry_finds_a_screen_by_class_path_and_panel_name()
    {
        using LogLines log = new();
        UIBindHelper.Reset();
        UIBindHelper.UIBinds =
        [
            new UIBindVo { CodeType = typeof(QaviFramework.BasePanel), BaseType = typeof(object), CreatorType = typeof(int), PkgName = "Prefabs", ResName = "DebugPanel", ResPath = "a" },
            new UIBindVo { CodeType = typeof(object), BaseType = typeof(object), CreatorType = typeof(long), PkgName = "Tip", ResName = "TipItem", ResPath = "b" },
        ];

        Assert.True(UIBindHelper.InitAllBind());
        Assert.False(UIBindHelper.InitAllBind());
        Assert.Equal("a", UIBindHelper.GetBindVoByPanelName("DebugPanel")?.ResPath);
        Assert.Equal("b", UIBindHelper.GetBindVoByType<long>()?.ResPath);
        Assert.Equal("b", UIBindHelper.GetBindVoByPath("Tip", "TipItem")?.ResPath);
        Assert.Null(UIBindHelper.GetBindVoByPanelName("TipItem"));
        Assert.Null(UIBindHelper.GetBindVoByPath("Debug", "DebugPanel"));

        Assert.Equal(["已经初始化过了 请检查", "未获取到这个包信息 请检查  TipItem", "不存在这个包信息 请检查 Debug"], log.Errors);
        UIBindHelper.Reset();
    }
}
