using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;

namespace Tovan.UI.Tests;

public sealed class ScreenWordTests : FreshWorld
{
    [Fact]
    public void A_layout_alone_makes_controls_speak_and_values_show()
    {
        using LogLines log = new();
        Template screen = ContentReader.ReadTemplate(
            """
            <screen name="Shop">
              <panel package="Shop">
                <int>Coins</int>
              </panel>
              <button name="BtnMore" raises="EventZoom true" />
              <button name="BtnBuy" raises="EventBuy" audioName="coin" />
              <slider name="Volume" raises="EventVolume" />
              <text name="TxtCoins" shows="Coins">7</text>
            </screen>
            """,
            "Shop.xml")!;
        SceneObject copy = SceneObject.Instantiate(screen.Root);
        UIBindEventTable events = copy.GetComponent<UIBindEventTable>()!;
        List<string> heard = [];
        events.FindEvent<UIEventP1<bool>>("EventZoom")!.Add(closer => heard.Add("zoom " + closer));
        events.FindEvent<UIEventP0>("EventBuy")!.Add(() => heard.Add("buy"));
        events.FindEvent<UIEventP1<float>>("EventVolume")!.Add(volume => heard.Add("volume " + volume));

        ScreenParts.Click(copy.Transform.Find("BtnMore")!);
        ScreenParts.Click(copy.Transform.Find("BtnBuy")!);
        copy.GetComponentInChildren<Slider>()!.Value = 1;
        copy.GetComponent<UIBindDataTable>()!.FindDataValue<UIDataValueInt>("Coins")!.SetValue(120);

        Assert.Equal(["zoom True", "buy", "volume 1"], heard);
        Assert.Equal("120", copy.Transform.Find("TxtCoins")!.GetComponent<Text>()!.Value);
        Assert.Equal("coin", copy.Transform.Find("BtnBuy")!.GetComponent<UIEventBindClick>()!.AudioName);
        Assert.Empty(log.Errors);
    }
}
