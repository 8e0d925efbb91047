using Tovan.CoreDefines.Enums;

namespace QaviFramework;

/// <summary>What a panel's layout says about its place among the others.</summary>
public interface IQaviPanel
{
    EPanelLayer Layer { get; }

    EPanelOption PanelOption { get; }

    EPanelStackOption StackOption { get; }

    int Priority { get; }

    int OpenAniType { get; }

    int CloseAniType { get; }
}
