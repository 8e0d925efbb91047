using Tovan.LocalServer;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Network.Tests;

/// <summary>From the sign-in to the wheel: the client against the local servers, over real sockets.</summary>
public sealed class FirstDriveTests
{
    [Fact]
    public void A_guest_signs_in_gets_a_room_and_drives_in_a_match()
    {
        using LocalServers servers = QuickServers.Start();
        using var guest = new WirePeer(servers, "device-1");
        guest.SignIn();

        // The lobby knows of no room, so the hall makes one, and its owner looks for a match.
        var lobby = new GameCenterConnection();
        lobby.Setup();
        lobby.SetUid(guest.Uid);
        lobby.ActionService.OnSyncNoRoom = () => lobby.RequestCreateRoom(new CreateRoomData { GameMode = 100003 });
        int room = 0;
        lobby.ActionService.OnRoomInfoChange = info => room = info.Rid;
        lobby.Connect(servers.LobbyAddress.Address.ToString(), servers.LobbyAddress.Port);
        lobby.Until(() => room > 0, "a room");

        Room.RoomInfo? field = null;
        lobby.ActionService.OnMatchAssignmentPush = found => lobby.RequestJoinRoom(found.Rid, false, "", (_, info) => field = info);
        lobby.RequestMatchInTeam(null, null);
        lobby.Until(() => field is not null, "a match");

        var match = new GameLogicConnection();
        match.Setup();
        match.SetUid(guest.Uid);
        match.SetGid(field!.Rid);
        Game? state = null;
        int diffs = 0;
        match.ActionService.OnGameInfoUpdate = (game, isWhole) =>
        {
            Assert.Equal(isWhole, state is null);
            diffs += isWhole ? 0 : 1;
            state = game;
        };
        match.Connect(field.GameHost, field.GamePort);
        match.Until(() => state is not null, "the state of the match");

        var sample = new PositionInfo { Pos = new Vector3() };
        for (int tick = 1; tick <= 100; tick++)
        {
            sample.Tick = tick;
            sample.Pos.X = tick * 100_000;
            match.RequestSendPlayerPos(guest.Uid, guest.Uid, sample);
            match.Until(() => state!.PrivateDataMap.PlayerData.RigidState.Tick == tick, "the next diff");
        }

        Assert.Equal(guest.Uid, Assert.Single(state!.GameData.Players).Uid);
        Assert.Equal(100, state.PrivateDataMap.PlayerData.RigidState.Pos.X);
        Assert.True(diffs >= 100);
        match.CloseConnect();
        match.Destroy();
        lobby.CloseConnect();
        lobby.Destroy();
    }
}
