using System.Collections;

namespace Tovan.Core.Utils;

/// <summary>Yields the items of another cursor converted, one at a time.</summary>
public sealed class TransformEnumerator<TInput, TOutput>(IEnumerator<TInput> enumerator, Converter<TInput, TOutput> converter) : IEnumerator<TOutput>
{
    /// <summary>The last converted item, also after the end.</summary>
    public TOutput Current { get; private set; } = default!;

    object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        if (!enumerator.MoveNext())
        {
            return false;
        }

        Current = converter(enumerator.Current);
        return true;
    }

    public void Reset() => enumerator.Reset();

    public void Dispose() => enumerator.Dispose();
}
