/*
 * A binary heap in an array: the parent of place i is at (i - 1) / 2, its children at 2i + 1 and
 * 2i + 2, and no child compares greater than its parent. Enqueue lets a new element rise from the
 * end, and Dequeue lets the last one sink from the top.
 */
namespace Tovan.Vantorra.Navigation;

/// <summary>Hands out the element that compares greatest.</summary>
public sealed class MyPriorityQueue<T>(Comparison<T> comparison, int capacity = 1)
{
    private T[] _elements = new T[Math.Max(capacity, 1)];

    public int Size { get; private set; }

    /// <summary>Grows by itself.</summary>
    public int Capacity => _elements.Length;

    public void Enqueue(T element)
    {
        if (Size == _elements.Length)
        {
            // The added one lets even a capacity of 1 grow, to 2; 4 becomes 7.
            Array.Resize(ref _elements, (_elements.Length * 3 / 2) + 1);
        }

        int at = Size++;
        _elements[at] = element;
        while (at > 0 && comparison(_elements[at], _elements[(at - 1) / 2]) > 0)
        {
            Swap(at, (at - 1) / 2);
            at = (at - 1) / 2;
        }
    }

    /// <summary>The default value when it is empty.</summary>
    public T? Dequeue()
    {
        if (Size == 0)
        {
            return default;
        }

        T first = _elements[0];
        // The last element fills the top, and its old place is cleared so that the array keeps no
        // reference to it.
        _elements[0] = _elements[--Size];
        _elements[Size] = default!;
        for (int at = 0, child = 1; child < Size; child = (2 * at) + 1)
        {
            // The greater child must rise, or it would end up below its smaller sibling.
            if (child + 1 < Size && comparison(_elements[child], _elements[child + 1]) < 0)
            {
                child++;
            }

            if (comparison(_elements[at], _elements[child]) >= 0)
            {
                break;
            }

            Swap(at, child);
            at = child;
        }

        return first;
    }

    /// <summary>The default value when it is empty.</summary>
    public T? Top() => Size == 0 ? default : _elements[0];

    private void Swap(int i, int j) => (_elements[i], _elements[j]) = (_elements[j], _elements[i]);
}
