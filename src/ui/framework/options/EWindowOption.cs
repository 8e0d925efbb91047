namespace QaviFramework;

/// <summary>How a panel or view opens, closes and plays its tweens.</summary>
[Flags]
public enum EWindowOption
{
    None = 0,

    /// <summary>A typed open that the window does not know falls back to the plain one.</summary>
    CanUseBaseOpen = 1,

    /// <summary>Refuses untyped arguments.</summary>
    BanParamOpen = 2,

    /// <summary>The plain open stays allowed beside a typed one.</summary>
    HaveIOpenAllowOpen = 4,

    /// <summary>Opens first; what it covers goes afterwards.</summary>
    FitstOpen = 8,

    BanTween = 1024,

    /// <summary>Only the first open plays its tween.</summary>
    BanRepetitionOpenTween = 2048,

    BanRepetitionCloseTween = 4096,

    /// <summary>Nobody waits for the tween.</summary>
    BanAwaitOpenTween = 8192,

    BanAwaitCloseTween = 16384,

    /// <summary>What it uncovers comes back without a tween.</summary>
    SkipOtherOpenTween = 32768,

    /// <summary>What it covers goes without a tween.</summary>
    SkipOtherCloseTween = 65536,

    SkipHomeOpenTween = 131072,

    /// <summary>Input stays open while its tweens play.</summary>
    AllowOptionByTween = 262144,

    TranslucentBlackground = 524288,
}
