namespace Tovan.Core.Single;

/// <summary>One plain object for the whole process, made on first access by its parameterless constructor, which may be hidden.</summary>
public abstract class Singleton<T> where T : class
{
    /// <summary>Safe from any thread: creation runs once.</summary>
    public static T Inst => Nested.Inst.Value;

    private static class Nested
    {
        internal static readonly Lazy<T> Inst = new(static () => (T)Activator.CreateInstance(typeof(T), nonPublic: true)!);
    }
}
