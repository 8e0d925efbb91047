/*
 * Wraps a list and calls the bound listeners within the call that changes it. The list is changed
 * first, so a listener that reads it sees the new state.
 */
namespace Tovan.StateSync;

/// <summary>A small list that tells at once when an element is appended, removed or replaced.</summary>
public sealed class List_<T>
{
    private readonly List<T> _list = [];
    private Action<T>? _onAdd;
    private Action<T>? _onRemove;
    private Action<T, T>? _onChange;

    public T this[int index]
    {
        get => _list[index];
        set
        {
            // An index out of range throws here, before anything is changed or told.
            T old = _list[index];
            // A value equal to the old one is neither stored nor told.
            if (EqualityComparer<T>.Default.Equals(old, value))
            {
                return;
            }

            _list[index] = value;
            _onChange?.Invoke(old, value);
        }
    }

    /// <summary>The live list itself: changes made through it call nobody.</summary>
    public static implicit operator List<T>(List_<T> list) => list._list;

    public void Add(T item)
    {
        _list.Add(item);
        _onAdd?.Invoke(item);
    }

    public void Remove(T item)
    {
        // Takes out the first equal element only; if there is none, nobody is called.
        if (_list.Remove(item))
        {
            _onRemove?.Invoke(item);
        }
    }

    /// <summary>
    /// Elements already in the list are not reported to a new listener.
    /// </summary>
    public void BindAdd(Action<T> action) => _onAdd += action;

    public void UnbindAdd(Action<T> action) => _onAdd -= action;

    public void BindRemove(Action<T> action) => _onRemove += action;

    public void UnbindRemove(Action<T> action) => _onRemove -= action;

    public void Bind(Action<T, T> action) => _onChange += action;

    public void Unbind(Action<T, T> action) => _onChange -= action;
}
