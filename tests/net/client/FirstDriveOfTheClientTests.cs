using System.Diagnostics;
using Google.Protobuf;
using Room;
using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.LocalServer.Tests;
using Tovan.Network.Configs;
using Tovan.Protocol;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.User;
using Position = VantorraV2.Position;

namespace Tovan.Network.Tests;

/// <summary>The client's own road from the sign-in to the wheel, against the servers that come with the game.</summary>
public sealed class FirstDriveOfTheClientTests : FreshNetwork
{
    private GameLogicConnection? _match;

    [Fact]
    public void A_guest_signs_in_finds_a_match_and_drives()
    {
        ConfigManager.Inst.SetProperty(AppConst.HttpSignSalt, WirePeer.Salt);
        ConfigManager.Inst.SetProperty(AppConst.HttpSignKey, WirePeer.Key);
        using LocalServers servers = QuickServers.Start();
        ServerConfig.HttpServer = servers.HttpAddress;
        Kernel.Inst.RegisterModule(new Account.AccountManager()).RegisterModule(new LogicNetwork());
        GameTask run = Kernel.Inst.RunAsync();
        RunFrames(() => run.IsDone, "the modules");
        ILogicNetwork network = Kernel.Inst.GetModule<ILogicNetwork>()!;

        LoginGuestSc guest = Call(network, HttpOperations.LoginGuest, new LoginGuestCs { Manufacturer = Device.Manufacturer });
        int uid = guest.UserInfo.UserBaseInfo.Uid;
        Kernel.Inst.Account!.SetUid(uid);
        Kernel.Inst.Account!.SetSid(guest.Sid);

        // The hall finds no room and makes one; matching leads out of it into the room of the match.
        GameCenterConnection lobby = network.GetGameCenterConnection();
        RoomInfo? room = null;
        lobby.ActionService.OnRoomInfoChange += info => room = info;
        lobby.ActionService.OnSyncNoRoom += () => lobby.RequestCreateRoom(new() { GameMode = 100003 });
        lobby.ActionService.OnMatchAssignmentPush += found => lobby.RequestJoinRoom(found.Rid, false, "");
        network.ConnectGameCenter(uid, servers.LobbyAddress.Address.ToString(), servers.LobbyAddress.Port);
        RunFrames(() => room is not null, "a room");

        // The hall connects anew after each match. The lobby must not take that for a second window of the player's.
        bool isBack = false;
        int kicks = 0;
        Kernel.Event.AddListener(NetEvent.GetGameStateSuccess, _ => isBack = true);
        Kernel.Event.AddListener(NetEvent.VantorraKickPush, _ => kicks++);
        network.ConnectGameCenter(uid, servers.LobbyAddress.Address.ToString(), servers.LobbyAddress.Port);
        RunFrames(() => isBack, "the lobby to know the player again");
        lobby.RequestMatchInTeam(null, static () => Assert.Fail("The lobby refused to look for a match"));
        RunFrames(() => room!.State == (int)RoomState.RoomStateGaming, "a match");

        int seen = 0;
        Game? game = null;
        _match = new GameLogicConnection();
        _match.Setup();
        _match.SetUid(uid);
        _match.SetGid(room!.Rid);
        _match.ActionService.OnGameInfoUpdate += (state, isFull) =>
        {
            Assert.Equal(isFull, game is null);
            game = state;
        };
        _match.ActionService.OnPlayerPositionUpdate += moved => seen += moved.Positions.Count(car => car.Uid == uid);
        _match.Connect(room.GameHost, room.GamePort);
        RunFrames(() => game is not null, "the state");
        Position start = game!.PrivateDataMap.PlayerData.RigidState.Pos;
        PositionInfo position = new()
        {
            Pos = new() { X = Const.ConvertToRemoteFloat((float)start.X), Z = Const.ConvertToRemoteFloat((float)start.Z) },
            Vel = new(),
            Rot = new() { W = 100_000 },
        };
        RunFrames(() =>
        {
            position.Tick++;
            position.Pos.X += 1000;
            _match.RequestSendPlayerPos(uid, uid, position);
            return seen >= 20;
        }, "its own car to move");

        Assert.Equal(0, kicks);
        Assert.Equal(uid, Assert.Single(game!.GameData.Players, static player => !player.IsRobot).Uid);
        _match.CloseConnect();
        _match.Destroy();
    }

    private TReply Call<TRequest, TReply>(ILogicNetwork network, HttpOperation<TRequest, TReply> operation, TRequest request)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new()
    {
        TReply? reply = null;
        network.HttpRequestPostAsync(operation.Path, ProtoJson.Write(request), (success, data, code, message) =>
        {
            Assert.True(success, $"{code} {message}");
            Assert.True(ProtoJson.TryRead(data, out reply, out string? error), error);
        }, 3);
        RunFrames(() => reply is not null, operation.Name);
        return reply!;
    }

    private void RunFrames(Func<bool> until, string what)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!until())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 120, $"Waited in vain for {what}");

            // Waiting costs no game time, so that a busy machine causes no time-outs.
            FrameLoop.RunFrame(0);
            _match?.Update(0);
            Thread.Sleep(1);
        }
    }
}
