namespace QaviFramework;

/// <summary>What the cache of a stored value holds. Either way the store need not be asked.</summary>
[Flags]
public enum RwFlag
{
    None = 0,

    /// <summary>Written through this handle.</summary>
    Write = 1,

    /// <summary>Read from the store.</summary>
    Read = 2,

    Full = 3,
}

public static class RwFlagExt
{
    public static RwFlag Mark(this RwFlag owner, RwFlag flags) => owner | flags;

    public static RwFlag Unmark(this RwFlag owner, RwFlag flags) => owner & ~flags;

    public static void MarkSelf(this ref RwFlag owner, RwFlag flags) => owner |= flags;

    public static void UnmarkSelf(this ref RwFlag owner, RwFlag flags) => owner &= ~flags;

    public static bool Has(this RwFlag owner, RwFlag flags) => (owner & flags) == flags;

    public static bool Overlaps(this RwFlag owner, RwFlag flags) => (owner & flags) != 0;
}
