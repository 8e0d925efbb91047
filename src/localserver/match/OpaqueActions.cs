using System.Text.Json;
using Tovan.Protocol;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>Short notes that players send each other through the server. It passes on only what the sender may say.</summary>
internal static class OpaqueActions
{
    private const int DuelArrival = 6;
    private const int FinalArrival = 13;
    private const int QuickMessage = 99;

    /// <summary>Anything else is dropped without a word: clients ask again when they are refused.</summary>
    public static void PassOn(LiveMatch match, Driver sender, string action)
    {
        if (action.Length > match.Rules.Texts.LongestAction || !TryRead(action, out int kind, out Seat seat))
        {
            return;
        }

        PushOpaqueAction push = new() { Action = action };
        if (kind == QuickMessage && seat == Of(sender))
        {
            match.Tell(driver => driver.Team == sender.Team, MatchPushes.OpaqueAction, push);
        }
        else if (kind is DuelArrival or FinalArrival && match.Drivers.Any(driver => IsNamed(match, driver, seat) && IsSteeredBy(sender, driver) && HasArrived(match, driver)))
        {
            match.TellAll(MatchPushes.OpaqueAction, push);
        }
    }

    /// <summary>Arrivals name the seat in battles and the uid in free roam, where nobody has a seat.</summary>
    private static bool IsNamed(LiveMatch match, Driver driver, Seat seat) =>
        match is FreeRoam ? driver.Uid == seat.Uid : driver.Team == seat.Team && driver.Seat.Index == seat.Index;

    private static bool IsSteeredBy(Driver sender, Driver driver) => driver == sender || sender.Own.AiInControl.Contains(driver.Uid);

    private static bool HasArrived(LiveMatch match, Driver driver) => match switch
    {
        Battle battle => battle.Duels.HasArrived(driver) || battle.Final.HasArrived(driver),
        FreeRoam roam => roam.Duels.HasArrived(driver),
        _ => false,
    };

    private static Seat Of(Driver driver) => new(driver.Team, driver.Seat.Index, driver.Uid);

    /// <summary>The payload is a text of its own inside the note.</summary>
    private static bool TryRead(string action, out int kind, out Seat seat)
    {
        (kind, seat) = (0, default);
        try
        {
            using JsonDocument note = JsonDocument.Parse(action);
            kind = note.RootElement.GetProperty("DataType").GetInt32();
            using JsonDocument content = JsonDocument.Parse(note.RootElement.GetProperty("Json").GetString() ?? "");
            JsonElement root = content.RootElement;
            JsonElement place = kind == QuickMessage ? root : root.GetProperty("Pid");
            seat = new Seat(place.GetProperty("Team").GetInt32(), place.GetProperty("Index").GetInt32(), root.TryGetProperty("Uid", out JsonElement uid) ? uid.GetInt32() : 0);
            return true;
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            return false;
        }
    }

    private readonly record struct Seat(int Team, int Index, int Uid);
}
