namespace Vantorra.Logic.GamingPeripheralSystem.Runtime.Chat;

/// <summary>Sizes, times and ready-made phrases of the chat.</summary>
public static class ChatConst
{
    public const int WORLD_MAX_MSG_LEN = 150;
    public const int ROOM_MAX_MSG_LEN = 150;

    /// <summary>For each friend.</summary>
    public const int PRIVATE_MAX_MSG_LEN = 50;

    /// <summary>After it a new line with the time stands between messages.</summary>
    public const long CHATTIMEMS_TIME_GAP = 900_000;

    /// <summary>Milliseconds for which somebody looks for a team.</summary>
    public const long ENLISTMSG_OUTTIME_TIME = 120_000;

    // What has been read, on this device.
    public const string CHAT_WORLD_READ_TIMEMS = nameof(CHAT_WORLD_READ_TIMEMS);
    public const string CHAT_ROOM_READ_ID = nameof(CHAT_ROOM_READ_ID);
    public const string CHAT_ROOM_READ_TIMEMS = nameof(CHAT_ROOM_READ_TIMEMS);

    public const int SHORT_MSG_ADD_FRIEND = 1;
    public const int SHORT_MSG_JOIN_TEAM = 2;
    public const int SHORT_MSG_PLAY_FREE_ROAM = 3;
    public const int SHORT_MSG_PLAY_BATTLE_ROYALE = 4;

    /// <summary>The server's answer when the other player does not want one's lines.</summary>
    public const int CHAT_DSRSP_CODE_NOTFRIEND = 1001;
}
