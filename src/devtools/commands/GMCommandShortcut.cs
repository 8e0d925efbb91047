using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Consts;

/// <summary>The words of the command line.</summary>
public static class GMCommandShortcut
{
    /// <summary>Go to the server of the match.</summary>
    public static IReadOnlyDictionary<string, EGMCommand> CommandsMap { get; } = new Dictionary<string, EGMCommand>(StringComparer.Ordinal)
    {
        ["km"] = EGMCommand.KillMyself,
        ["kmt"] = EGMCommand.KillMyTeam,
        ["cv"] = EGMCommand.ChangeVehicle,
        ["fftf"] = EGMCommand.FastForwardToFinals,
        ["aatv"] = EGMCommand.AddAliveToVision,
        ["6"] = EGMCommand.UnKnownType6,
        ["7"] = EGMCommand.UnKnownType7,
        ["tad"] = EGMCommand.TriggerAirdrop,
        ["rc"] = EGMCommand.RefreshCircle,
        ["kt"] = EGMCommand.KillTeammate,
        ["ag"] = EGMCommand.AddGold,
        ["clt"] = EGMCommand.ChangeLoadingTime,
        ["sai"] = EGMCommand.SetAIId,
        ["ta"] = EGMCommand.TriggerAI,
        ["tree"] = EGMCommand.SetAITreeId,
        ["fa"] = EGMCommand.ForbidAI,
        ["mask"] = EGMCommand.GasMask,
        ["cc"] = EGMCommand.ConsumeCarPack,
        ["ka"] = EGMCommand.KillAiinPk,
    };

    /// <summary>Go to the web service, but for "login".</summary>
    public static IReadOnlySet<string> OtherCommandsMap { get; } = new HashSet<string>(StringComparer.Ordinal) { "ac", "ur", "login", "csd" };
}
