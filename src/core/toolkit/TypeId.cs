namespace SceneToolkit;

/// <summary>Turns a type into a number that is the same in every run and on every device.</summary>
public static class TypeId
{
    private const uint FnvOffset = 2166136261;
    private const uint FnvPrime = 16777619;

    public static int StableId(Type type) => GetStableHashCode(type.FullName ?? type.Name);

    /// <summary>32-bit FNV-1a over the low byte of each character.</summary>
    public static int GetStableHashCode(string text)
    {
        uint hash = FnvOffset;
        foreach (char character in text)
        {
            hash = (hash ^ (byte)character) * FnvPrime;
        }

        return (int)hash;
    }

    public static ushort GetStableHashCode16(string text)
    {
        uint hash = (uint)GetStableHashCode(text);
        return (ushort)(hash ^ (hash >> 16));
    }
}

/// <summary>The number of one type, worked out once.</summary>
public static class TypeId<T>
{
    public static readonly int stableId = TypeId.StableId(typeof(T));
}
