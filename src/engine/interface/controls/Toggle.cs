/*
 * Holds an on/off state and eases its mark and knob towards it. Clicks and code both go through
 * Set, which consults the group, stores the state, restarts the motion through Refresh and tells
 * listeners last. MoveLook then moves the look and returns false once it has arrived.
 */
using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>On or off, alone or as one of a group.</summary>
public class Toggle : Selectable, IPointerClick
{
    private bool _isOn;
    private ToggleGroup? _group;
    private float _shown;

    public bool IsOn
    {
        get => _isOn;
        set => Set(value, tells: true);
    }

    /// <summary>Of the members of a group at most one is on.</summary>
    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group)
            {
                _group.Remove(this);
            }

            _group = value;
            // Only an enabled toggle is a member; a disabled one joins in OnEnabled.
            if (_group && IsActiveAndEnabled)
            {
                _group.Add(this);
            }
        }
    }

    /// <summary>Seen only while the toggle is on.</summary>
    public RectTransform? Mark { get; set; }

    /// <summary>Slides from the left to the right side of its parent.</summary>
    public RectTransform? Knob { get; set; }

    public Listeners<bool> Changed { get; } = new();

    /// <summary>Sets the state without telling anybody.</summary>
    public void SetSilently(bool isOn) => Set(isOn, tells: false);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (CanInteract)
        {
            IsOn = !_isOn;
        }
    }

    protected override void OnEnabled()
    {
        if (Group)
        {
            Group.Add(this);
        }

        // Set outright, since the base call ends in MoveLook(0), where only the base's light,
        // scale and alpha jump to their ends.
        _shown = _isOn ? 1 : 0;
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        if (Group)
        {
            Group.Remove(this);
        }

        base.OnDisabled();
    }

    private protected override bool MoveLook(float seconds)
    {
        _shown = ControlMotion.Ease(_shown, _isOn ? 1 : 0, seconds, 0.04f);
        if (Mark)
        {
            Mark.DrawnAlpha = _shown;
        }

        if (Knob)
        {
            Knob.AnchorMin = Knob.AnchorMax = new Vector2(_shown, 0.5f);
            Knob.Pivot = new Vector2(_shown, 0.5f);
        }

        Canvases.MarkPictureChanged();
        return base.MoveLook(seconds) | (_shown != (_isOn ? 1 : 0));
    }

    private void Set(bool isOn, bool tells)
    {
        // Without AllowsNone a group refuses to let its member go off, even silently: clicking the
        // one that is on changes nothing and tells nobody.
        if (_isOn == isOn || (!isOn && Group && IsActiveAndEnabled && !Group.MayTurnOff(this)))
        {
            return;
        }

        if (isOn && Group && IsActiveAndEnabled)
        {
            // Comes before the own state changes: listeners of the old one hear false while this
            // one still reads off.
            Group.TurnOthersOff(this, tells);
        }

        _isOn = isOn;
        Refresh();
        if (tells)
        {
            Changed.Invoke(isOn);
        }
    }
}
