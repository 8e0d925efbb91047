namespace QaviFramework;

/// <summary>Everything that can carry a red dot. Add a member and its parents in the settings.</summary>
public enum ERedDotKeyType
{
    None = 0,
}
