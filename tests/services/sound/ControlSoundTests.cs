using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;
using Vantorra.Logic;

namespace Tovan.Vantorra.Services.Tests.Sound;

/// <summary>Buttons, toasts, windows and sliders are heard.</summary>
public class ControlSoundTests : FreshWorld
{
    private const string Own = "event:/Ui/Game_Common_Parking";
    private readonly SceneObject _object;

    public ControlSoundTests() => _object = new SceneObject("Screen");

    [Fact]
    public void Controls_and_toasts_have_their_sounds()
    {
        Assert.Equal("event:/Ui/System_Click_Close", Heard(() => _object.AddComponent<CloseClickSFX>().OnPointerClick(new PointerEvent())));
        Assert.Equal("event:/Ui/System_Click_Common", Heard(() => _object.AddComponent<CommonClickSFX>().OnPointerUp(new PointerEvent())));
        Assert.Equal(Own, Heard(() => Add<UIClickSFX>(static c => c.reference = Own).OnPointerUp(new PointerEvent())));
        Assert.Equal("event:/Ui/System_Toast_Open", Heard(() => _object.AddComponent<ToastOpenSFX>()));
        _object.SetActive(false);
        Assert.Equal("event:/Ui/System_Toast_Open", Heard(() => _object.SetActive(true)));
    }

    [Fact]
    public void Each_window_sounds_for_itself_when_it_opens_and_closes()
    {
        SceneObject other = new("Other");
        other.AddComponent<PanelSFX>();
        PanelSFX panel = _object.AddComponent<PanelSFX>();
        panel.Enabled = false;
        panel.Enabled = true;
        Assert.Equal("event:/Ui/System_Interface_Open", Heard(() => WindowNotices.TellOpened(_object, isPanel: true)));
        Assert.Equal("event:/Ui/System_Interface_Close", Heard(() => WindowNotices.TellClosed(_object, isPanel: true)));
        Assert.Null(Heard(() => WindowNotices.TellOpened(_object, isPanel: false)));
        EngineObject.DestroyNow(panel);
        Assert.Null(Heard(() => WindowNotices.TellOpened(_object, isPanel: true)));

        WindowSFX window = _object.AddComponent<WindowSFX>();
        Assert.Equal("event:/Ui/System_Window_Open", Heard(() => WindowNotices.TellOpened(_object, isPanel: true)));
        Assert.Equal("event:/Ui/System_Click_Close", Heard(() => WindowNotices.TellClosed(_object, isPanel: true)));
        EngineObject.DestroyNow(window);
    }

    [Fact]
    public void A_slider_sounds_once_it_is_a_tenth_away_from_where_it_was()
    {
        Slider slider = _object.AddComponent<Slider>();
        slider.Max = 10;
        slider.Value = 5;
        Add<BrelSilderSFX>(static c => c.reference = Own);
        Assert.Null(Heard(() => slider.Value = 6));
        Assert.Equal(Own, Heard(() => slider.Value = 6.1f));
        Assert.Equal(Own, Heard(() => slider.Value = 6.2f));
        Assert.Null(Heard(() => slider.Value = 5));
    }

    private T Add<T>(Action<T> fill) where T : Component
    {
        _object.SetActive(false);
        T component = _object.AddComponent<T>();
        fill(component);
        _object.SetActive(true);
        return component;
    }

    /// <summary>The event that sounds exactly like what was heard; null for silence.</summary>
    private static string? Heard(Action action)
    {
        float[] heard = Hearing.Of(0.5, action);
        if (heard.Max() == 0)
        {
            return null;
        }

        string[] known =
        [
            "event:/Ui/System_Click_Close", "event:/Ui/System_Click_Common", "event:/Ui/System_Toast_Open", "event:/Ui/System_Window_Open",
            "event:/Ui/System_Interface_Open", "event:/Ui/System_Interface_Close", Own,
        ];
        return known.Single(path => heard.AsSpan().SequenceEqual(Hearing.Of(0.5, () => Sounds.Play(path))));
    }
}
