namespace Tovan.Engine;

/// <summary>Lists for walks over components that game code may change under our feet; kept, so that switching objects allocates nothing.</summary>
internal static class ComponentLists
{
    private static readonly Stack<List<Component>> s_free = new();

    public static List<Component> Take() => s_free.TryPop(out List<Component>? list) ? list : [];

    public static void Return(List<Component> list)
    {
        list.Clear();
        s_free.Push(list);
    }
}
