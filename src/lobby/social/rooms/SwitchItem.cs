using Tovan.Core.Extends;

namespace Qavi;

/// <summary>On or off.</summary>
public partial class SwitchItem
{
    private bool _isOn;
    private Action<bool>? OnValueChanged;

    /// <summary>Setting it tells nobody.</summary>
    public bool IsOn
    {
        get => _isOn;
        set
        {
            _isOn = value;
            RectOn.SetActive(value);
            RectOff.SetActive(!value);
        }
    }

    public void SetOnValueChanged(Action<bool>? callback) => OnValueChanged = callback;

    protected override void Initialize() => IsOn = false;

    protected override void OnEventOnSwitchOnClickAction() => Switch(false);

    protected override void OnEventOnSwitchOffClickAction() => Switch(true);

    private void Switch(bool isOn)
    {
        IsOn = isOn;
        OnValueChanged?.Invoke(isOn);
    }
}
