namespace Tovan.Vantorra.Car;

/// <summary>Arrays that grow by being copied.</summary>
public static class ArrayExtensions
{
    /// <summary>A new array with the item at its end.</summary>
    public static T[] Add<T>(this T[]? array, T item) => [.. array ?? [], item];
}
