using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.LocalServer;

/// <summary>Where the local servers listen and what they know before the first player comes. The secrets are those of the application properties.</summary>
public sealed record LocalServerOptions
{
    /// <summary>The notes of a player who has had his first lessons, and all that follows them.</summary>
    public const string HadLessons = $"{CustomDataKey.DataCompletedGuide}\u00011\u0001{CustomDataKey.DataReceivedReward}\u00011\u0001{CustomDataKey.DataEnforceMatched}\u00011";

    /// <summary>With it clients sign who calls and what for, with the key below from which device.</summary>
    public string SignSalt { get; init; } = AppConfig.HttpSignSalt ?? "";

    public string SignKey { get; init; } = AppConfig.HttpSignKey ?? "";

    /// <summary>Of <see cref="PrivateLines"/>; 0 takes any free one, here and below.</summary>
    public int HttpPort { get; init; } = 25001;

    public int LobbyPort { get; init; } = 20300;

    public int MatchPort { get; init; } = 12001;

    public string AccountFile { get; init; } = Path.Combine(DataFolder.Path, "accounts.json");

    /// <summary>What players have said of the game, beside their accounts.</summary>
    public string FeedbackFile => Path.Combine(Path.GetDirectoryName(Path.GetFullPath(AccountFile))!, "feedback.txt");

    /// <summary>What clients find noted with a new account. Whoever tries out matches spares himself the first lessons with <see cref="HadLessons"/>.</summary>
    public string NotesOfNewAccounts { get; init; } = "";

    /// <summary>The game's own content, which clients have as well.</summary>
    public string? ContentFolder { get; init; } = Assets.ContentFolder;

    /// <summary>Files in here are offered to clients as an update of the content, by the same paths.</summary>
    public string UpdatesFolder { get; init; } = Path.Combine(DataFolder.Path, "updates");

    /// <summary>Lets developers sign in as any user and change coins, ranks and matches. Servers of a player's build refuse all of it.</summary>
    public bool DeveloperMode { get; init; } = AppConfig.IsDebug;

    /// <summary>For matches that go the same way every time.</summary>
    public int? Seed { get; init; }

    /// <summary>Between two steps of a match, each of which sends positions and changes. Zero: only <see cref="LocalServers.Step"/> moves them on.</summary>
    public TimeSpan MatchStep { get; init; } = TimeSpan.FromMilliseconds(100);

    /// <summary>How long players wait for others before their match begins.</summary>
    public TimeSpan MatchingTime { get; init; } = TimeSpan.FromSeconds(2);

    /// <summary>Until a connection must have named its player, and a call have come as a whole.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    /// <summary>Computer players talk, become friends and sit in rooms.</summary>
    public bool HasCompany { get; init; } = true;

    /// <summary>Called with the address of the HTTP API as soon as that can be called. It answers once all servers stand, a moment later.</summary>
    public Action<string>? Reachable { get; init; }
}
