namespace QaviFramework;

/// <summary>What happens to a view when another one takes its place.</summary>
public enum EViewStackOption
{
    None = 0,
    Visible = 1,
    VisibleTween = 2,
}
