namespace QaviFramework;

/// <summary>What happens to a panel when another one covers it.</summary>
public enum EPanelStackOption
{
    None = 0,
    Visible = 1,
    VisibleTween = 2,
    Omit = 3,
}
