namespace QaviFramework;

/// <summary>A cache of objects that need nothing to be made.</summary>
public class SimplePool<T>(int capacity = 0) : ObjCache<T>(Create, capacity)
    where T : new()
{
    private static T Create() => new();
}
