namespace QaviFramework;

/// <summary>What becomes of a panel when another one opens over it.</summary>
public enum EPanelStackOption
{
    /// <summary>It stays as it is.</summary>
    None = 0,

    /// <summary>Hidden, and shown again when it is the front one.</summary>
    Visible = 1,

    /// <summary>The same, both times moving.</summary>
    VisibleTween = 2,

    /// <summary>Closed for good.</summary>
    Omit = 3,
}
