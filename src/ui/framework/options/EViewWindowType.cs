namespace QaviFramework;

/// <summary>Whether a view takes the place of its panel's current one.</summary>
public enum EViewWindowType
{
    View = 0,

    /// <summary>Opens over the current view and leaves it alone.</summary>
    Popup = 1,
}
