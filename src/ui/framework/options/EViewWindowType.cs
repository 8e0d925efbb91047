namespace QaviFramework;

/// <summary>Whether a view replaces the current one or opens above it.</summary>
public enum EViewWindowType
{
    View = 0,
    Popup = 1,
}
