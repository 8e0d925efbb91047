/*
 * Checks sound and voice by letting time run through Hearing and looking at what came of it. The
 * window test asks whether anything rose above zero within half a second of a notice; the voice
 * test counts the events of entering a room.
 */
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Services.Tests.Sound;
using Tovan.Voice;
using Vantorra.Logic;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class SoundTests : FreshWorld
{
    private const string Own = "event:/Ui/Game_Common_Parking";

    private readonly SceneObject _object;

    public SoundTests() => _object = new SceneObject("Control");

    [Fact]
    public void A_window_has_an_opening_sound_of_its_own()
    {
        PanelSFX2 own = Add<PanelSFX2>(static c => c.reference = Own);
        Assert.True(IsHeard(() => WindowNotices.TellOpened(_object, isPanel: false)));
        Assert.True(IsHeard(() => WindowNotices.TellClosed(_object, isPanel: false)));
        // The same closing notice was heard a moment ago, so silence now can come only from this
        // switch.
        own.playCloseEffect = false;
        Assert.False(IsHeard(() => WindowNotices.TellClosed(_object, isPanel: false)));
    }

    [Fact]
    public void The_silent_service_lets_everybody_in_after_a_second()
    {
        Kernel.Inst.RegisterModule(new VoiceManager());
        int entered = 0;
        Kernel.Event.AddListener(UIEventName.VoiceOnEnterVoiceRoom, () => entered++);
        new VoiceSDKDefault().EnterRoom(0, "", "7", "702", new VoiceDataBase());
        // Nobody has entered at 0.9 seconds; 0.2 more makes 1.1, past the second of waiting, and
        // the event has come once.
        Hearing.Run(0.9);
        Assert.Equal(0, entered);
        Hearing.Run(0.2);
        Assert.Equal(1, entered);
    }

    private static bool IsHeard(Action action) => Hearing.Of(0.5, action).Max() > 0;

    private T Add<T>(Action<T> fill) where T : Component
    {
        // The object is off while the component is added and filled, so the component already has
        // its values when the object goes active.
        _object.SetActive(false);
        T component = _object.AddComponent<T>();
        fill(component);
        _object.SetActive(true);
        return component;
    }
}
