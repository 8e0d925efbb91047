using Google.Protobuf;
using Proxy;
using Room;
using Tovan.Protocol;
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Position = VantorraV2.Position;

namespace Tovan.LocalServer;

/// <summary>A match that is being played: it keeps the state, steps through its phases and keeps all clients up to date.</summary>
internal sealed class LiveMatch
{
    private const int MostInFreeRoam = 20;

    /// <summary>How long a match waits for a player who is not connected, and for anybody at all.</summary>
    private const long PatienceMs = 60_000;

    private readonly World _world;
    private readonly StateWriter _writer = new();
    private readonly (GameState State, TimeSpan Length)[] _plan;
    private readonly GameData _shared;
    private readonly Dictionary<int, PrivatePlayerData> _players = [];
    private readonly Dictionary<int, Peer> _joined = [];
    private readonly HashSet<int> _newcomers = [];
    private readonly Dictionary<int, long> _absentSinceMs = [];
    private readonly Dictionary<int, PushPositionInfo> _moved = [];
    private int _phase;
    private int _lastTeam;
    private long _emptySinceMs;
    private MatchStage? _sent;

    public LiveMatch(World world, int rid, int mode)
    {
        _world = world;
        _plan = MatchPlan.Of(mode);
        _emptySinceMs = World.NowMs;
        _shared = new GameData
        {
            Rid = rid,
            GameMode = mode,
            CreateTimestampMs = _emptySinceMs,
            CarPackRandSeed = Random.Shared.NextInt64(int.MaxValue),
            NeutralRandSeed = Random.Shared.NextInt64(int.MaxValue),
            DeadZone = new DeadZoneInfo { PreCenter = new Position(), AfterCenter = new Position() },
            FinalDuel = new FinalDuelInfo { StartPoint = new Position() },
            PK = new PKInfo(),
            Born = new BornInfo(),
            ClientConfig = world.Catalogue.MatchRules(RoomModes.TeamSizeOf(mode)),
            FollowData = new FollowInfo(),
            FreeRoamPk = new FreeRoamPkInfo(),
        };
        EnterPhase(0, _emptySinceMs);
    }

    public int Rid => _shared.Rid;

    public int Mode => _shared.GameMode;

    public bool IsOver { get; private set; }

    public IEnumerable<int> Members => _shared.Players.Where(static player => !player.IsRobot).Select(static player => player.Uid);

    /// <summary>Anybody may still come in.</summary>
    public bool IsOpen => Mode == RoomModes.FreeRoam && !IsOver && _players.Count < MostInFreeRoam;

    /// <summary>The player takes part and has not left for good.</summary>
    public bool Awaits(int uid) => !IsOver && _shared.State < (int)GameState.GameStateResult && FindPlayer(uid) is { OnlineState: not (int)OnlineState.OnlineStateExit };

    /// <summary>Numbers teams in the order in which they come.</summary>
    public int TakeTeam() => ++_lastTeam;

    /// <summary>Lets a player in who belongs to the match, or who may still come.</summary>
    public bool Admit(int uid)
    {
        if (!Awaits(uid) && IsOpen)
        {
            Admit(uid, TakeTeam(), 0);
        }

        return Awaits(uid);
    }

    public void Admit(int uid, int team, int index)
    {
        Account account = _world.Accounts.Get(uid);
        int side = 2 - (team % 2);
        int car = account.Profile.UserBaseInfo.DisplayedCar;
        int[] cars = [.. account.Extra.CarGarage.CarList.Values.Where(static car => car.IsOwned).Select(static car => car.CarId)];
        _shared.Players.Add(new Player
        {
            Uid = uid,
            Team = team,
            Index = index,
            CharacterState = (int)CharacterState.CharacterStateIdle,
            OnlineState = (int)OnlineState.OnlineStateDisconnected,
            AliveState = (int)AliveState.AliveStateAlive,
            BornAreaType = side,
            MaxCarLevel = 1,
            Car = new CarInfo { Id = car, Level = 1 },
            CarIds = { cars },
            BornCarIdList = { cars },
            RankLevel = account.Profile.RankLevel.Level,
            RankOneCount = account.Extra.MatchRating.RankOneCount,
            StartTimestampMs = World.NowMs,
        });
        _absentSinceMs[uid] = World.NowMs;
        _players.Add(uid, new PrivatePlayerData
        {
            Uid = uid,
            RigidState = _world.Catalogue.StartIn(Mode, _world.Catalogue.StartCellOf(Mode, side, _players.Count)),
            Backpack = new BackpackInfo(),
            EvaluationData = new EvaluationInfo(),
            N2OData = new N2OInfo(),
            CurrentWheelTuning = account.Profile.WheelTuningMap.TryGetValue(car, out string? tuning) ? tuning : "",
            Money = (int)Math.Min(int.MaxValue, account.Extra.Coin),
        });
    }

    /// <summary>Also after a break: the client then gets the whole state anew.</summary>
    public void Join(Peer peer)
    {
        if (!Awaits(peer.Uid))
        {
            throw new Refusal(Refusal.NotFound, "You are not part of this match.");
        }

        if (_joined.TryGetValue(peer.Uid, out Peer? older) && older != peer)
        {
            // Not closed: a second game with the same account would connect anew and take the match back.
            older.Match = null;
        }

        _joined[peer.Uid] = peer;
        _absentSinceMs.Remove(peer.Uid);
        _newcomers.Add(peer.Uid);
        FindPlayer(peer.Uid)!.OnlineState = (int)OnlineState.OnlineStateConnected;
    }

    public void Leave(int uid)
    {
        Disconnect(uid, OnlineState.OnlineStateExit);
        if (Mode == RoomModes.FreeRoam && FindPlayer(uid) is { } player)
        {
            _shared.Players.Remove(player);
            _players.Remove(uid);
            _absentSinceMs.Remove(uid);
        }
    }

    public void Lost(Peer peer)
    {
        if (_joined.GetValueOrDefault(peer.Uid) == peer)
        {
            Disconnect(peer.Uid, OnlineState.OnlineStateDisconnected);
            _absentSinceMs[peer.Uid] = World.NowMs;
        }
    }

    /// <summary>What only the player and those who see him may know; refused to those who have no part in the match.</summary>
    public PrivatePlayerData PrivateOf(int uid) =>
        _players.GetValueOrDefault(uid) ?? throw new Refusal(Refusal.NotFound, "You are not part of this match.");

    public Player? FindPlayer(int uid) => _shared.Players.FirstOrDefault(player => player.Uid == uid);

    /// <summary>Takes a sample of a car that the sender drives, and passes it on with the next step.</summary>
    public void Move(int sender, int uid, PositionInfo sample)
    {
        if (uid != sender && !PrivateOf(sender).AiInControl.Contains(uid))
        {
            throw new Refusal(Refusal.Forbidden, "Somebody else drives this car.");
        }

        Keep(sample, PrivateOf(uid).RigidState);
        if (!_moved.TryGetValue(uid, out PushPositionInfo? moved))
        {
            _moved.Add(uid, moved = new PushPositionInfo { Uid = uid });
        }

        moved.Positions.Add(sample);
    }

    public void TellAll<TEvent>(PushEvent<PushBody, TEvent> push, TEvent pushed) where TEvent : class, IMessage<TEvent>
    {
        PushBody body = push.Wrap(pushed);
        foreach (Peer peer in _joined.Values)
        {
            peer.Push(PushFrames.Match, body);
        }
    }

    /// <summary>To the others within a number of metres.</summary>
    public void TellNear<TEvent>(int uid, double range, PushEvent<PushBody, TEvent> push, TEvent pushed) where TEvent : class, IMessage<TEvent>
    {
        Position centre = PrivateOf(uid).RigidState.Pos;
        PushBody body = push.Wrap(pushed);
        foreach ((int other, Peer peer) in _joined)
        {
            Position pos = _players[other].RigidState.Pos;
            double x = pos.X - centre.X;
            double z = pos.Z - centre.Z;
            if (other != uid && (x * x) + (z * z) <= range * range)
            {
                peer.Push(PushFrames.Match, body);
            }
        }
    }

    /// <summary>Puts the player's car there, and everybody sees who wants to start where.</summary>
    public void ChooseStart(int uid, int area)
    {
        if (_shared.State != (int)GameState.GameStateLoading || FindPlayer(uid) is not { } player)
        {
            throw new Refusal(Refusal.Conflict, "It is too late to choose.");
        }

        PrivateOf(uid).RigidState = _world.Catalogue.StartIn(Mode, area) ?? throw new Refusal(Refusal.NotFound, "There is no such place.");

        foreach (BornAreaInfo former in _shared.Born.AreaList)
        {
            former.InAreaUids.Remove(uid);
        }

        BornAreaInfo? chosen = _shared.Born.AreaList.FirstOrDefault(known => known.Idx == area);
        if (chosen is null)
        {
            _shared.Born.AreaList.Add(chosen = new BornAreaInfo { Idx = area, AreaType = player.BornAreaType });
        }

        chosen.InAreaUids.Add(uid);
        player.SelectedBornAreaIdx = area;
    }

    /// <summary>The room that clients join on their way into the match.</summary>
    public RoomInfo DescribeRoom() => new()
    {
        Rid = Rid,
        GameType = (int)QuorvoType.ZorqVantorraV2,
        GameMode = Mode,
        OwnerUid = _shared.Players[0].Uid,
        Players = { _shared.Players.Select(static (player, index) => new PlayerInfo { Uid = player.Uid, Id = index + 1 }) },
        PlayerCount = MostInFreeRoam,
        State = (int)RoomState.RoomStateGaming,
        StateStartTimeMs = _shared.CreateTimestampMs,
        GameHost = _world.MatchAddress.Address.ToString(),
        GamePort = _world.MatchAddress.Port,
    };

    public void Step(long nowMs)
    {
        if (nowMs >= _shared.StateEndTimestampMs)
        {
            EnterPhase(_phase + 1, nowMs);
        }

        if (_joined.Count > 0)
        {
            _emptySinceMs = nowMs;
        }

        if (Mode == RoomModes.FreeRoam)
        {
            // No car may stand about for ever. A battle keeps its teams as they are.
            foreach (int uid in _absentSinceMs.Where(absent => nowMs - absent.Value > PatienceMs).Select(static absent => absent.Key).ToList())
            {
                Leave(uid);
            }
        }

        IsOver = _phase == _plan.Length - 1 || nowMs - _emptySinceMs > PatienceMs;
        SendState();
        if (_moved.Count > 0)
        {
            TellAll(MatchPushes.PlayerPosition, new PushPlayerPosition { Positions = { _moved.Values } });
            _moved.Clear();
        }
    }

    /// <summary>All clients stand at the same stage, so what changed since then serves each of them.</summary>
    private void SendState()
    {
        MatchStage stage = new(_shared.Clone(), _players.ToDictionary(static player => player.Key, static player => player.Value.Clone()));
        foreach ((int uid, Peer peer) in _joined)
        {
            if (_newcomers.Remove(uid) || _sent is null)
            {
                byte[] whole = _writer.Snapshot(stage.For(uid));
                peer.Push(PushFrames.Match, MatchPushes.FullGameInfo.Wrap(new PushFullGameInfo { FullData = UnsafeByteOperations.UnsafeWrap(whole) }));
                continue;
            }

            byte[] changes = _writer.Diff(_sent.For(uid), stage.For(uid));
            if (changes.Length > 0)
            {
                peer.Push(PushFrames.Match, MatchPushes.GameDiff.Wrap(new PushGameDiff { DiffData = UnsafeByteOperations.UnsafeWrap(changes) }));
            }
        }

        _sent = stage;
    }

    private void EnterPhase(int phase, long nowMs)
    {
        _phase = phase;
        (GameState state, TimeSpan length) = _plan[phase];
        _shared.State = (int)state;
        _shared.StateStartTimestampMs = nowMs;
        _shared.StateEndTimestampMs = nowMs + (long)length.TotalMilliseconds;
    }

    private void Disconnect(int uid, OnlineState state)
    {
        _joined.Remove(uid);
        _newcomers.Remove(uid);
        if (FindPlayer(uid) is { } player)
        {
            player.OnlineState = (int)state;
        }
    }

    /// <summary>A client that comes back is put where its car was last.</summary>
    private static void Keep(PositionInfo sample, RigidState kept)
    {
        kept.Tick = sample.Tick;
        if (sample.Pos is { } pos)
        {
            kept.Pos = new Position { X = Const.ConvertFromRemoteFloat(pos.X), Y = Const.ConvertFromRemoteFloat(pos.Y), Z = Const.ConvertFromRemoteFloat(pos.Z) };
        }

        if (sample.Vel is { } vel)
        {
            kept.Vel = new Velocity { X = Const.ConvertFromRemoteFloat(vel.X), Y = Const.ConvertFromRemoteFloat(vel.Y), Z = Const.ConvertFromRemoteFloat(vel.Z) };
        }

        if (sample.Rot is { } rot)
        {
            kept.Rot = new Rotate
            {
                X = Const.ConvertFromRemoteFloat(rot.X),
                Y = Const.ConvertFromRemoteFloat(rot.Y),
                Z = Const.ConvertFromRemoteFloat(rot.Z),
                W = Const.ConvertFromRemoteFloat(rot.W),
            };
        }

        kept.ExtraData.Clear();
        kept.ExtraData.Add(sample.ExtraDatas);
    }
}
