namespace Tovan.Engine.Sound;

/// <summary>What a sound event reports to its callback, also used as the mask of what is wanted.</summary>
[Flags]
public enum SoundNotices : uint
{
    None = 0,

    Started = 8,

    /// <summary>It came to its end or was stopped.</summary>
    Stopped = 32,

    All = uint.MaxValue,
}
