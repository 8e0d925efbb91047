using System.Collections;

namespace QaviFramework;

/// <summary>Always gives the greatest of what it holds, and tells at once whether it holds something.</summary>
public class PriorityQueue<T>(int capacity, IComparer<T>? comparer)
{
    private const int UsualCapacity = 16;

    private readonly IComparer<T> comparer = comparer ?? Comparer<T>.Default;

    // Counted, so that a value that was pushed twice is still found after one of the two has gone.
    private readonly Dictionary<Wrapped, int> fastFinder = [];

    // The top stands at 0 and has one child at 1; from there on, i has its children at 2i and 2i + 1.
    private T[] heap = new T[Math.Max(1, capacity)];

    public PriorityQueue() : this(UsualCapacity, null)
    {
    }

    public PriorityQueue(int capacity) : this(capacity, null)
    {
    }

    public PriorityQueue(IComparer<T>? comparer) : this(UsualCapacity, comparer)
    {
    }

    public int Count { get; private set; }

    /// <summary>By its place in the heap.</summary>
    public T this[int index] => heap[index];

    public bool Contains(T v) => fastFinder.ContainsKey(new Wrapped(v));

    public void Push(T v)
    {
        if (Count >= heap.Length)
        {
            // A new array: whoever walks the old one goes on undisturbed.
            Array.Resize(ref heap, Count * 2);
        }

        int n = Count++;
        for (; n > 0 && comparer.Compare(v, heap[n / 2]) > 0; n /= 2)
        {
            heap[n] = heap[n / 2];
        }

        heap[n] = v;
        fastFinder[new Wrapped(v)] = fastFinder.GetValueOrDefault(new Wrapped(v)) + 1;
    }

    /// <exception cref="InvalidOperationException">It is empty.</exception>
    public T Pop()
    {
        T top = Top();
        heap[0] = heap[--Count];
        heap[Count] = default!;
        if (Count > 0)
        {
            SiftDown();
        }

        Wrapped key = new(top);
        if (--fastFinder[key] == 0)
        {
            fastFinder.Remove(key);
        }

        return top;
    }

    /// <exception cref="InvalidOperationException">It is empty.</exception>
    public T Top() => Count > 0 ? heap[0] : throw new InvalidOperationException("The PriorityQueue is empty.");

    public void Clear()
    {
        Array.Clear(heap, 0, Count);
        Count = 0;
        fastFinder.Clear();
    }

    /// <summary>In the order of the heap, not by priority.</summary>
    public Enumerator GetEnumerator() => new(heap, Count);

    private void SiftDown()
    {
        T v = heap[0];
        int n = 0;
        for (int c = 1; c < Count; c = n * 2)
        {
            if (n > 0 && c + 1 < Count && comparer.Compare(heap[c + 1], heap[c]) > 0)
            {
                c++;
            }

            if (comparer.Compare(v, heap[c]) >= 0)
            {
                break;
            }

            heap[n] = heap[c];
            n = c;
        }

        heap[n] = v;
    }

    /// <summary>Lets a missing value be a key.</summary>
    private readonly record struct Wrapped(T Value);

    public struct Enumerator(T[] heap, int count) : IEnumerator<T>
    {
        private int index = -1;

        public readonly T Current => heap[index];

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (index < count)
            {
                index++;
            }

            return index < count;
        }

        public void Reset() => index = -1;

        public readonly void Dispose()
        {
        }
    }
}
