/*
 * Adds or clears EPanelOption flags in the caller's own variable, passed by reference.
 */
using Tovan.CoreDefines.Enums;

namespace QaviFramework;

public static class PanelOptionExt
{
    public static void Set(ref EPanelOption owner, EPanelOption option) => owner |= option;

    public static void Unset(ref EPanelOption owner, EPanelOption option) => owner &= ~option;
}
