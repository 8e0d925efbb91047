namespace SceneToolkit;

/// <summary>A stack of idle items, made by a function and reset when they come back.</summary>
public class Pool<T>
{
    private readonly Stack<T> objects = new();
    private readonly Func<T> objectGenerator;
    private readonly Action<T>? objectResetter;
    private readonly int maxCapacity;

    /// <param name="objectGenerator">Makes a new item.</param>
    /// <param name="objectResetter">Runs on an item that comes back and is kept.</param>
    /// <param name="initialCapacity">How many are made in advance.</param>
    /// <param name="maxCapacity">How many may lie idle; 0 or less for any number.</param>
    public Pool(Func<T> objectGenerator, Action<T>? objectResetter = null, int initialCapacity = 0, int maxCapacity = 1024)
    {
        this.objectGenerator = objectGenerator;
        this.objectResetter = objectResetter;
        this.maxCapacity = maxCapacity;
        for (int i = 0; i < initialCapacity; i++)
        {
            objects.Push(objectGenerator());
        }
    }

    /// <summary>Idle items.</summary>
    public int Count => objects.Count;

    public T Get() => objects.TryPop(out T? item) ? item : objectGenerator();

    public void Return(T item)
    {
        if (maxCapacity >= 1 && objects.Count >= maxCapacity)
        {
            return;
        }

        objectResetter?.Invoke(item);
        objects.Push(item);
    }

    public void Clear() => objects.Clear();
}
