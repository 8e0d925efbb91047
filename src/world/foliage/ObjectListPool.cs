namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Lists of pooled objects. A list that comes back gives its elements back too.</summary>
public sealed class ObjectListPool<L, T>(ObjectPool<T> elements)
    where L : class, IList<T>, new()
    where T : class, IDisposable, new()
{
    private readonly Queue<L> _availableObjects = new();

    public L GetObject() => _availableObjects.TryDequeue(out L? available) ? available : new L();

    public void ReturnObject(L list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            elements.ReturnObject(list[i]);
        }

        list.Clear();
        _availableObjects.Enqueue(list);
    }
}
