namespace QaviFramework;

/// <summary>The root of every screen object.</summary>
public abstract class UIBase
{
}
