namespace QaviFramework;

/// <summary>The base of every panel.</summary>
public abstract class BasePanel : UIBase
{
}
