namespace Tovan.Engine.Interface;

/// <summary>What happens to a text that is longer than its rectangle.</summary>
public enum TextOverflow
{
    /// <summary>It runs on over the edge.</summary>
    Show,

    /// <summary>It is cut and ends in three dots.</summary>
    Ellipsis,
}
