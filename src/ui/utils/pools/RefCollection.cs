/*
 * Keeps the free objects of one type in a queue and makes new ones when it runs dry. The queue is
 * also the lock for its own access. RefPool checks that a type is a concrete class with IRefPool
 * before it makes a collection for it, and Make relies on that.
 */
namespace QaviFramework;

/// <summary>The free objects of one type in <see cref="RefPool"/>.</summary>
public sealed class RefCollection(Type refType)
{
    private readonly Queue<IRefPool> m_Refs = new();

    public Type RefType => refType;

    public IRefPool Get()
    {
        lock (m_Refs)
        {
            if (m_Refs.TryDequeue(out IRefPool? free))
            {
                return free;
            }
        }

        // Made outside the lock, so a slow constructor does not hold up other threads.
        return Make();
    }

    /// <exception cref="InvalidOperationException">The collection holds another type.</exception>
    public T Get<T>() where T : class, IRefPool, new() =>
        typeof(T) == refType ? (T)Get() : throw new InvalidOperationException("类型无效");

    /// <summary>Resets the object in any case; false when it lies here already.</summary>
    public bool Put(IRefPool iRef)
    {
        iRef.Recycle();
        lock (m_Refs)
        {
            // Keeps one object from being lent to two users. The search walks the queue and
            // compares with Equals, so its cost grows with the number of free objects.
            if (m_Refs.Contains(iRef))
            {
                return false;
            }

            m_Refs.Enqueue(iRef);
            return true;
        }
    }

    public void Add(int count)
    {
        lock (m_Refs)
        {
            for (; count > 0; count--)
            {
                m_Refs.Enqueue(Make());
            }
        }
    }

    /// <exception cref="InvalidOperationException">The collection holds another type.</exception>
    public void Add<T>(int count) where T : class, IRefPool, new()
    {
        if (typeof(T) != refType)
        {
            throw new InvalidOperationException("类型无效。");
        }

        Add(count);
    }

    public void Remove(int count)
    {
        lock (m_Refs)
        {
            // With 3 free, a count of 10 drops 3; zero or less drops none.
            for (count = Math.Min(count, m_Refs.Count); count > 0; count--)
            {
                m_Refs.Dequeue();
            }
        }
    }

    public void RemoveAll()
    {
        lock (m_Refs)
        {
            m_Refs.Clear();
        }
    }

    /// <summary>
    /// A hidden constructor without parameters will do; a type with none at all throws a
    /// MissingMethodException.
    /// </summary>
    private IRefPool Make() => (IRefPool)Activator.CreateInstance(refType, nonPublic: true)!;
}
