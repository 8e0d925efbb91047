using System.Net;
using Google.Protobuf;
using Pb;
using Room;
using Shared;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>All that the three servers share.</summary>
internal sealed class World
{
    private int _lastRid = 100_000;

    public World(LocalServerOptions options)
    {
        Options = options;
        Content = new ContentShelf(options);
        Random = options.Seed is { } seed ? new Random(seed) : new Random();
        Catalogue = Content.Catalogue;
        Accounts = new Accounts(options.AccountFile, Catalogue, options.NotesOfNewAccounts);
        Sessions = new Sessions(Accounts);
        Learners = new Learners(Sessions);
        Content.Changed = GoByNewContent;
    }

    /// <summary>Held by whoever reads or changes anything here: with a handful of players nobody waits for long.</summary>
    public Lock Gate { get; } = new();

    public LocalServerOptions Options { get; }

    public ContentShelf Content { get; }

    /// <summary>Another one after an update: matches keep the rules that they began with.</summary>
    public GameCatalogue Catalogue { get; private set; }

    public Accounts Accounts { get; }

    public Sessions Sessions { get; }

    public Learners Learners { get; }

    /// <summary>The lobby connections of the players, by uid.</summary>
    public Dictionary<int, Peer> Lobby { get; } = [];

    public Dictionary<int, LobbyRoom> Rooms { get; } = [];

    /// <summary>A match shares its id with the room that it was started from, if there was one; else it has its own.</summary>
    public Dictionary<int, LiveMatch> Matches { get; } = [];

    public PictureShelf Pictures { get; set; } = null!;

    public IPEndPoint MatchAddress { get; set; } = new(PrivateLines.Address, 0);

    /// <summary>In which each player reads, as his client last said.</summary>
    public Dictionary<int, string> Languages { get; } = [];

    /// <summary>The last visit of each player to free roam, from joining to leaving, for its result.</summary>
    public Dictionary<int, FreePlayRecordCacheInfo> RoamRecords { get; } = [];

    /// <summary>Chance in matches; the same every time where the options name a seed.</summary>
    public Random Random { get; }

    /// <summary>Milliseconds, UTC: the clock that all clients follow. Whoever sets that of the machine does not change it, and while the servers sleep it stands.</summary>
    public static long NowMs => ServersClock.NowMs;

    /// <summary>Milliseconds, UTC, on the machine's calendar: for dates that accounts keep, and for what begins anew each day.</summary>
    public static long DateMs => Clock.UtcNowMilliseconds;

    /// <summary>For a room or a match: six digits, so that a team's number can be appended to it.</summary>
    public int TakeRid() => ++_lastRid;

    public LobbyRoom? RoomOf(int uid) => Rooms.Values.FirstOrDefault(room => room.Find(uid) is not null);

    /// <summary>The match that the player can play on in.</summary>
    public LiveMatch? MatchOf(int uid) => Matches.Values.FirstOrDefault(match => match.Awaits(uid));

    /// <summary>Computer players are always at hand.</summary>
    public bool IsOnline(int uid) => Lobby.ContainsKey(uid) || Accounts.IsComputer(uid);

    /// <remarks>A computer player is in a match while he drives there beside somebody from his room.</remarks>
    public Absence AbsenceOf(int uid) => (Accounts.IsComputer(uid) ? RoomOf(uid)?.Members.Any(mate => MatchOf(mate)?.Find(uid) is not null) == true : MatchOf(uid) is not null) ? Absence.InMatch
        : IsOnline(uid) ? Absence.None
        : Learners.Contains(uid) ? Absence.InLessons
        : Absence.Offline;

    /// <summary>Room mates show each other's names and cars, and fetch them anew when told.</summary>
    public void TellMates(int uid)
    {
        VantorraUserInfoUpdatePush news = new() { UpdatedUid = uid };
        foreach (int mate in RoomOf(uid)?.Members ?? [])
        {
            if (mate != uid)
            {
                Lobby.GetValueOrDefault(mate)?.Push(PushFrames.LobbyApi, LobbyPushes.UserInfoUpdate.Wrap(news));
            }
        }
    }

    public void TellRoomEvent<TEvent>(int uid, PushEvent<RoomPushBody, TEvent> push, TEvent pushed) where TEvent : class, IMessage<TEvent> =>
        Lobby.GetValueOrDefault(uid)?.Push(PushFrames.Room, new QuorvoPushBody { Room = push.Wrap(pushed) });

    private void GoByNewContent(GameCatalogue catalogue)
    {
        lock (Gate)
        {
            Accounts.GoBy(catalogue);
            Catalogue = catalogue;
        }
    }
}
