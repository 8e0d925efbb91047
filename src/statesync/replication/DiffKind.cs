namespace Tovan.StateSync;

/// <summary>The shapes of values, as tags name them for readers that must skip.</summary>
public static class DiffKind
{
    public const int Varint = 1;
    public const int UnsignedVarint = 2;
    public const int Float = 3;
    public const int Double = 4;
    public const int Bytes = 5;
    public const int List = 6;
    public const int Record = 7;
    public const int Map = 8;

    /// <summary>The map operation that adds and changes entries; 3 means the same.</summary>
    public const int Upsert = 1;

    public const int Remove = 2;
}
