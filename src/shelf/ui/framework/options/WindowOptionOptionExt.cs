/*
 * Adds or clears EWindowOption flags in the caller's variable, passed by reference.
 */
namespace QaviFramework;

public static class WindowOptionOptionExt
{
    public static void Set(ref EWindowOption owner, EWindowOption option) => owner |= option;

    public static void Unset(ref EWindowOption owner, EWindowOption option) => owner &= ~option;
}
