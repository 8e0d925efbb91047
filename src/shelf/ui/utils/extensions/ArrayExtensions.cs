namespace QaviFramework;

/// <summary>Arrays of another type, and without their doubles.</summary>
public static class ArrayExtensions
{
    /// <summary>None for what is no <typeparamref name="TOut"/>.</summary>
    public static TOut?[] Cast<TIn, TOut>(this TIn[] array)
        where TIn : class
        where TOut : class => Array.ConvertAll(array, static item => item as TOut);

    /// <summary>A new array; the first of each stays.</summary>
    public static T[] RemoveDuplicate<T>(this T[] array) => [.. array.Distinct()];
}
