namespace Tovan.LocalServer;

/// <summary>How the computer players keep others company between matches.</summary>
internal sealed class CompanyRules
{
    /// <summary>They take as long as somebody who reads, thinks and types.</summary>
    public required int AnswerMs { get; init; }

    /// <summary>Where other humans read along, these have the first word.</summary>
    public required int AnswerForOthersMs { get; init; }

    /// <summary>They say no more than that many lines to one player, and begin anew when he has been silent for a while.</summary>
    public required int MostAnswers { get; init; }
    public required int ForgetMs { get; init; }

    /// <summary>From a player's arrival in the hall, and from one call for team mates to the next.</summary>
    public required int CallFirstMs { get; init; }
    public required int CallEveryMs { get; init; }
    public required int CallLastsMs { get; init; }
    public required int[] CallModes { get; init; }

    /// <summary>One after the other, they fill half of a room that somebody has opened.</summary>
    public required int VisitEveryMs { get; init; }

    /// <summary>From the arrival of a guest until a computer player starts the match of its own room.</summary>
    public required int StartMs { get; init; }

    /// <summary>By language; the first line answers a greeting.</summary>
    public required Dictionary<string, string[]> Lines { get; init; }

    /// <summary>The second line to a friend.</summary>
    public required Dictionary<string, string> LineToFriends { get; init; }
    public required CompanyRoom[] Rooms { get; init; }
}
