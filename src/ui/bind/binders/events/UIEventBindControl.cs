/*
 * Forwards the values of an input control to the bound screen event. OnCreated settles which
 * control is meant, OnEnabled subscribes to its notice and OnDisabled unsubscribes, so nothing is
 * raised while the binder is off. Each value arrives in Tell, which passes it on through
 * UIEventBaseHelper. Subclasses only name the notice and the kind of argument.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Raises its event with each value that a control tells, while the binder is on.</summary>
public abstract class UIEventBindControl<TControl, TValue> : UIEventBind
    where TControl : Component
{
    /// <summary>
    /// Held in a field so that adding and removing use the same delegate, with none created at each
    /// switch.
    /// </summary>
    private readonly Action<TValue> _tell;

    protected UIEventBindControl() => _tell = Tell;

    /// <summary>The one on the same element when the layout names none.</summary>
    public TControl? Control { get; set; }

    /// <summary>
    /// Must stand for the same type as TValue: events are chosen or made by this kind but raised
    /// with TValue, and a mismatch is logged instead of raised.
    /// </summary>
    private protected abstract EUIEventParamType Kind { get; }

    private protected abstract Listeners<TValue> NoticeOf(TControl control);

    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [Kind];

    protected override void OnCreated() => Control = Control ? Control : GetComponent<TControl>();

    protected override void OnEnabled()
    {
        if (Control)
        {
            // Subscribes to the control held at this moment, so a control given by hand has to be
            // set before the binder is enabled.
            NoticeOf(Control).Add(_tell);
        }
    }

    protected override void OnDisabled()
    {
        if (Control)
        {
            // Control must still be the one subscribed to in OnEnabled.
            NoticeOf(Control).Remove(_tell);
        }
    }

    private void Tell(TValue value)
    {
        // Values told before the event is bound, or when none was found, are dropped silently.
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke(raised, value);
        }
    }
}

public class UIEventBindDropdown : UIEventBindControl<DropDown, int>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.Int;

    private protected override Listeners<int> NoticeOf(DropDown control) => control.Changed;
}

/// <summary>At each change of the text.</summary>
public class UIEventBindInputField : UIEventBindControl<InputField, string>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.String;

    private protected override Listeners<string> NoticeOf(InputField control) => control.Changed;
}

public sealed class UIEventBindScrollbar : UIEventBindControl<ScrollBar, float>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.Float;

    private protected override Listeners<float> NoticeOf(ScrollBar control) => control.Changed;
}

public sealed class UIEventBindSlider : UIEventBindControl<Slider, float>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.Float;

    private protected override Listeners<float> NoticeOf(Slider control) => control.Changed;
}

public sealed class UIEventBindToggle : UIEventBindControl<Toggle, bool>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.Bool;

    private protected override Listeners<bool> NoticeOf(Toggle control) => control.Changed;
}
