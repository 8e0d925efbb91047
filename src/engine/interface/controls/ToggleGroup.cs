namespace Tovan.Engine.Interface;

/// <summary>Keeps at most one of its toggles on; the old one goes off first.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> _members = [];
    private bool _isSwitching;

    /// <summary>A click on the one that is on turns it off.</summary>
    public bool AllowsNone { get; set; }

    public Toggle? Current => _members.Find(static t => t.IsOn);

    internal void Add(Toggle toggle)
    {
        if (!_members.Contains(toggle))
        {
            _members.Add(toggle);
        }
    }

    internal void Remove(Toggle toggle) => _members.Remove(toggle);

    internal bool MayTurnOff(Toggle toggle) => AllowsNone || _isSwitching || !_members.Contains(toggle);

    internal void TurnOthersOff(Toggle except, bool tells)
    {
        _isSwitching = true;
        foreach (Toggle toggle in _members.ToArray())
        {
            if (ReferenceEquals(toggle, except) || !toggle.IsOn)
            {
                continue;
            }

            if (tells)
            {
                toggle.IsOn = false;
            }
            else
            {
                toggle.SetSilently(false);
            }
        }

        _isSwitching = false;
    }
}
