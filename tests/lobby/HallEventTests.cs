using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Utils;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>What the hall shows one after the other, and how it leads to a button.</summary>
public sealed class HallEventTests : LobbyWorld
{
    [Fact]
    public void The_guide_waits_for_a_button_and_gives_up_where_there_is_none()
    {
        EnterHall();
        GameTask<bool> vain = GuideUtils.EnforceClickBtn(new EnforceClickBtnParam("HallPanel:NoButton"), limitTime: 0.2f);
        WaitUntil(() => vain.IsDone, "its end");
        Assert.False(vain.GetAwaiter().GetResult());

        GameTask<bool> pressed = GuideUtils.EnforceClickBtn(new EnforceClickBtnParam("HallPanel:BtnMode"), limitTime: 5, tipText: "Here!");
        Frames(40);
        Assert.False(pressed.IsDone);
        Press(PanelName.HallPanel, "BtnMode");
        WaitUntil(() => pressed.IsDone && IsOpen(PanelName.SelectModePanel), "what the button does");
        Assert.True(pressed.GetAwaiter().GetResult());
    }
}
