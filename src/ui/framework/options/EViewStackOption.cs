namespace QaviFramework;

/// <summary>What becomes of a view when another one takes its place.</summary>
public enum EViewStackOption
{
    /// <summary>It stays shown underneath.</summary>
    None = 0,

    /// <summary>Hidden at once, without being closed.</summary>
    Visible = 1,

    /// <summary>Closed, moving.</summary>
    VisibleTween = 2,
}
