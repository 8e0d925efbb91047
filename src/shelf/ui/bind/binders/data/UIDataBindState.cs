/*
 * Applies the result of conditions to one component: an animation, a grey level, a control's
 * usability or a toggle. Each binder looks for its component in OnRefreshData, after the base has
 * matched the conditions, and applies GetResult in OnValueChanged. Without a component a change
 * has no effect.
 */
using QaviFramework;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace QaviBind;

/// <summary>Plays an animation's first clip while its conditions hold.</summary>
public sealed class UIDataBindAnimation : UIDataBindBool
{
    public Animator? Animation { get; set; }

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        // A component already assigned or found is kept; the lookup runs only while there is none.
        Animation = Animation ? Animation : GetComponent<Animator>();
    }

    protected override void OnValueChanged()
    {
        // An Animator without a sheet is left alone, speed included.
        if (Animation && Animation.Sheet)
        {
            bool result = GetResult();
            // When the conditions fail, the speed of 0 is what halts the clip; nothing here stops
            // or rewinds it.
            Animation.Speed = result ? 1 : 0;
            if (result)
            {
                Animation.Play();
            }
        }
    }
}

/// <summary>Greys its element out.</summary>
public sealed class UIDataBindGray : UIDataBindBool
{
    /// <summary>0 to 255 while the conditions hold.</summary>
    public int EnabledGray { get; set; }

    public int DisabledGray { get; set; } = 255;

    public UIGrayscale? Grayscale { get; set; }

    protected override void OnRefreshData()
    {
        // The base call must stay, since it refreshes the conditions that GetResult reads.
        base.OnRefreshData();
        Grayscale = Grayscale ? Grayscale : GetComponent<UIGrayscale>();
    }

    protected override void OnValueChanged()
    {
        if (Grayscale)
        {
            // With the defaults this writes 0 while the conditions hold and 255 when they do not.
            Grayscale.GrayScale = GetResult() ? EnabledGray : DisabledGray;
        }
    }
}

/// <summary>Decides whether its control can be used.</summary>
public sealed class UIDataBindSelectable : UIDataBindBool
{
    public Selectable? Selectable { get; set; }

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        Selectable = Selectable ? Selectable : GetComponent<Selectable>();
    }

    protected override void OnValueChanged()
    {
        if (Selectable)
        {
            // Without conditions GetResult is false, so the control becomes unusable.
            Selectable.IsInteractable = GetResult();
        }
    }
}

/// <summary>Turns its toggle on and off.</summary>
public sealed class UIDataBindToggle : UIDataBindBool
{
    public Toggle? Toggle { get; set; }

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        Toggle = Toggle ? Toggle : GetComponent<Toggle>();
    }

    protected override void OnValueChanged()
    {
        if (Toggle)
        {
            Toggle.IsOn = GetResult();
        }
    }
}
