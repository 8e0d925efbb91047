namespace Tovan.Core;

/// <summary>A ring of fixed capacity; when it is full, the item at the other end makes room.</summary>
public sealed class CircularBuffer<T>
{
    private readonly T[] _data;

    // One slot stays free, so that full and empty differ.
    private readonly int _bufferSize;
    private readonly int _capacity;
    private int _front;
    private int _rear;

    public CircularBuffer(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(capacity, 1);
        _capacity = capacity;
        _bufferSize = capacity + 1;
        _data = new T[_bufferSize];
    }

    public int Capacity => _capacity;

    public bool IsEmpty => _front == _rear;

    public bool IsFull => _front == Next(_rear);

    public int Count => (_rear + _bufferSize - _front) % _bufferSize;

    /// <summary>The front slot, whether or not an item is in it.</summary>
    public T First => _data[_front];

    /// <summary>The back slot, whether or not an item is in it.</summary>
    public T Last => _data[Previous(_rear)];

    public void PushBack(T item)
    {
        if (IsFull)
        {
            PopFront();
        }

        _data[_rear] = item;
        _rear = Next(_rear);
    }

    public void PushFront(T item)
    {
        if (IsFull)
        {
            PopBack();
        }

        _front = Previous(_front);
        _data[_front] = item;
    }

    public T PopFront()
    {
        if (ReportEmpty())
        {
            return default!;
        }

        T item = _data[_front];
        _front = Next(_front);
        return item;
    }

    public T PopBack()
    {
        if (ReportEmpty())
        {
            return default!;
        }

        _rear = Previous(_rear);
        return _data[_rear];
    }

    public T PeekFront() => ReportEmpty() ? default! : First;

    public T PeekBack() => ReportEmpty() ? default! : Last;

    private int Next(int index) => (index + 1) % _bufferSize;

    private int Previous(int index) => (index + _bufferSize - 1) % _bufferSize;

    private bool ReportEmpty()
    {
        if (IsEmpty)
        {
            Core.Log.Error("Circular buffer is empty!");
        }

        return IsEmpty;
    }
}
