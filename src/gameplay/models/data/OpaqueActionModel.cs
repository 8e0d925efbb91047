namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A notice from player to player: what kind, and the rest as JSON within JSON.</summary>
public sealed class OpaqueActionModel
{
    public const int DuelArrival = 6;
    public const int FinalArrival = 13;

    public int DataType;
    public string? Json;

    public OpaqueActionModel()
    {
    }

    public OpaqueActionModel(int dataType, string json)
    {
        DataType = dataType;
        Json = json;
    }

    /// <summary>The text to send.</summary>
    public static string Write<T>(int dataType, T payload) => Engine.Json.Write(new OpaqueActionModel(dataType, Engine.Json.Write(payload)));

    /// <summary>A car has reached the goal of its duel. Battles name the seat, free roam the uid.</summary>
    public sealed class DuelInfo
    {
        public Pid Pid;
        public int Uid;
    }

    /// <summary>A car has reached the goal of the final race.</summary>
    public sealed class FinalDuel
    {
        public Pid Pid;
    }

    /// <summary>A word to the own team.</summary>
    public sealed class QuickMessage
    {
        public int Team;
        public int Index;
        public int Uid;
        public int MessageId;
        public string? Extra;

        public QuickMessage()
        {
        }

        public QuickMessage(int team, int index, int uid, int messageId, string extra)
        {
            Team = team;
            Index = index;
            Uid = uid;
            MessageId = messageId;
            Extra = extra;
        }
    }

    // The rest stays on this machine.

    /// <summary>A car that this client steers has touched a goal.</summary>
    public sealed class DuelRequestData
    {
        /// <summary>0 for the final race.</summary>
        public int PKMatchID;

        public int Uid;

        /// <summary>Server time in milliseconds.</summary>
        public long finishTimestamp;
    }

    /// <summary>The final race of teams is over.</summary>
    public sealed class TeamFinalOverEventData
    {
        public FinalDuelInfoModelData? data;
        public PlayerModelData? firstPlayer;
    }

    /// <summary>The final race of single drivers is over.</summary>
    public sealed class SoloFinalOverEventData
    {
        public FinalDuelInfoModelData? data;
        public PlayerModelData? firstPlayer;
    }
}
