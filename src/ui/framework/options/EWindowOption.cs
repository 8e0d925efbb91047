namespace QaviFramework;

/// <summary>How a window may be opened and how it moves while it opens and closes.</summary>
[Flags]
public enum EWindowOption
{
    None = 0,

    /// <summary>An open with arguments that the window does not know becomes a plain one instead of being refused.</summary>
    CanUseBaseOpen = 1,

    /// <summary>Refuses to be opened with a bag of arguments.</summary>
    BanParamOpen = 2,

    /// <summary>A window with typed opens may still be opened without arguments.</summary>
    HaveIOpenAllowOpen = 4,

    /// <summary>What lies below is put away only after this window has opened.</summary>
    FitstOpen = 8,

    BanTween = 1024,

    /// <summary>Moves only when it opens for the first time.</summary>
    BanRepetitionOpenTween = 2048,

    BanRepetitionCloseTween = 4096,

    /// <summary>The open counts as done while the window still moves.</summary>
    BanAwaitOpenTween = 8192,

    BanAwaitCloseTween = 16384,

    /// <summary>What it uncovers when it closes comes back without moving.</summary>
    SkipOtherOpenTween = 32768,

    /// <summary>What it covers goes without moving.</summary>
    SkipOtherCloseTween = 65536,

    /// <summary>Comes back without moving when it is made the home panel.</summary>
    SkipHomeOpenTween = 131072,

    /// <summary>Input stays free while it moves.</summary>
    AllowOptionByTween = 262144,

    /// <summary>The shared dark sheet lies right behind it.</summary>
    TranslucentBlackground = 524288,
}
