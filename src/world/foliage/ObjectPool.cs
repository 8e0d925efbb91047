/*
 * Hands out waiting objects, oldest first, and makes a new one when none is left.
 */
namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Objects for one frame, given back and used again.</summary>
public sealed class ObjectPool<T> where T : class, IDisposable, new()
{
    private readonly Queue<T> _availableObjects = new();

    public ObjectPool(int count)
    {
        for (int i = 0; i < count; i++)
        {
            _availableObjects.Enqueue(new T());
        }
    }

    public T GetObject() => _availableObjects.TryDequeue(out T? available) ? available : new T();

    public void ReturnObject(T obj)
    {
        // Dispose here means reset, as the object is used again. Return it once only, or two users
        // would get the same one.
        obj.Dispose();
        _availableObjects.Enqueue(obj);
    }
}
