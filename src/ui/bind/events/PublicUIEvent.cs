/*
 * Holds shared pools of subscription handles, split by argument count and types. Static fields of
 * a generic class exist once per set of type arguments, so handles for int and for string never
 * share a pool. Each pool is given Dispose as its second callback and no first one, and lives as
 * long as the program.
 */
namespace QaviBind;

/// <summary>The handles that are free, one pool for each list of argument types.</summary>
public static class PublicUIEventP0
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP0> HandlerPool = new(null, static h => h.Dispose());
}

public static class PublicUIEventP1<P1>
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP1<P1>> HandlerPool = new(null, static h => h.Dispose());
}

public static class PublicUIEventP2<P1, P2>
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP2<P1, P2>> HandlerPool = new(null, static h => h.Dispose());
}

public static class PublicUIEventP3<P1, P2, P3>
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP3<P1, P2, P3>> HandlerPool = new(null, static h => h.Dispose());
}

public static class PublicUIEventP4<P1, P2, P3, P4>
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP4<P1, P2, P3, P4>> HandlerPool = new(null, static h => h.Dispose());
}

public static class PublicUIEventP5<P1, P2, P3, P4, P5>
{
    public static readonly QaviFramework.ObjectPool<UIEventHandleP5<P1, P2, P3, P4, P5>> HandlerPool = new(null, static h => h.Dispose());
}
