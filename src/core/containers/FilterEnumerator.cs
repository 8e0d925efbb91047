using System.Collections;

namespace Tovan.Core.Utils;

/// <summary>Yields those items of another cursor that pass a test, one at a time.</summary>
public sealed class FilterEnumerator<T>(IEnumerator<T> enumerator, Predicate<T> match) : IEnumerator<T>
{
    /// <summary>The last item that passed, also after the end.</summary>
    public T Current { get; private set; } = default!;

    object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        while (enumerator.MoveNext())
        {
            T item = enumerator.Current;
            if (match(item))
            {
                Current = item;
                return true;
            }
        }

        return false;
    }

    public void Reset() => enumerator.Reset();

    public void Dispose() => enumerator.Dispose();
}
