namespace Tovan.StateSync;

/// <summary>Why received state could not be applied. Whatever it is, only a fresh snapshot helps.</summary>
public enum DiffError
{
    None = 0,

    /// <summary>A value ends where the bytes end.</summary>
    Truncated,

    /// <summary>A length, count or index that no sound message has.</summary>
    BadLength,

    /// <summary>More new elements than any match needs.</summary>
    TooLarge,

    /// <summary>Values nested deeper than any message.</summary>
    TooDeep,

    /// <summary>An earlier diff failed and no snapshot came since.</summary>
    NeedsSnapshot,
}
