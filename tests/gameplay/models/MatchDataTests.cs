using System.Numerics;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Tests.Models;

/// <summary>The state of a match on its way from the wire to those who show it.</summary>
public sealed class MatchDataTests : FreshWorld
{
    private readonly DeskMatch _match = new();

    public MatchDataTests()
    {
        for (int uid = 1; uid <= 20; uid++)
        {
            _match.Common.Players.Add(DeskMatch.Driver(uid, uid));
            if (uid != DeskMatch.Self)
            {
                _match.State.PrivateDataMap.PlayersInSight[uid] = new SightData { PrivateData = new PrivatePlayerData { Uid = uid } };
            }
        }
    }

    public override void Dispose()
    {
        _match.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Views_hear_of_one_kind_of_change_a_frame_players_first()
    {
        List<int> made = [];
        _match.Data.BindCreateDataObjectEvent((type, _, _) => made.Add(type));
        _match.Common.Airdrop.Add(new AirdropInfo { Id = 1 });
        _match.Common.PK = new PKInfo { MatchList = { new PKMatchInfo { Id = 3 } } };
        _match.Send();
        made.Clear(); // what there is only once is told at once

        Assert.True(_match.Data.CheckDataUpdate());
        Assert.Equal(Enumerable.Repeat(DataType.Player, 20), made);
        for (int i = 0; i < 20; i++)
        {
            // Then each player tells his own news.
            Assert.True(_match.Data.CheckDataUpdate());
        }

        Assert.True(_match.Data.CheckDataUpdate());
        Assert.Equal(DataType.AirdropInfo, made[^1]);
        Assert.True(_match.Data.CheckDataUpdate());
        Assert.Equal(DataType.DuelInfo, made[^1]);
    }

    [Fact]
    public void Who_leaves_and_comes_back_before_the_next_frame_is_there()
    {
        _match.Send();
        _match.Announce();
        Player seat = _match.Common.Players[4];
        _match.Common.Players.Remove(seat);
        _match.Send();
        _match.Common.Players.Add(DeskMatch.Driver(seat.Uid, 30));
        _match.Send();
        _match.Announce();
        Assert.Equal(30, _match.Data.PlayerDatas[seat.Uid].Team);
        Assert.Same(_match.Data.PlayerDatas[seat.Uid], _match.Data.PidDatas[new Pid(30, 1)]);
    }

    [Fact]
    public void A_change_of_a_match_with_twenty_drivers_costs_next_to_nothing()
    {
        _match.Common.ClientConfig = new ConfigForClient { PlayerMaxHp = 100 };
        _match.Common.DeadZone = new DeadZoneInfo { Level = 1, PreRadius = 100, PreCenter = new Position(), AfterCenter = new Position() };
        _match.State.PrivateDataMap.PlayerData.ShopList.AddRange(Enumerable.Range(0, 9).Select(static i => new ShopInfo { Index = i }));
        _match.Send();
        _match.Announce();

        StateSync.GameReplicator replicator = new();
        replicator.ApplyDiffBuffer(new StateSync.StateWriter().Snapshot(_match.State));
        int number = 0;
        byte[] change = [];
        long allocated = long.MaxValue;
        double milliseconds = Speed.Of(Take, 0.1, MakeChange);
        Assert.Equal(0, allocated);
        Assert.True(milliseconds < 0.1, $"{milliseconds:0.000} ms");

        // Health, gold and place of all, a state of one, a moved duel: more than most changes bring.
        void MakeChange()
        {
            number++;
            change = _match.Write(() =>
            {
                _match.Common.Players[number % 20].CharacterState = 1 + (number % 2);
                _match.State.PrivateDataMap.PlayerData.Gold = number;
                foreach (SightData sight in _match.State.PrivateDataMap.PlayersInSight.Values)
                {
                    sight.PrivateData.HP = number;
                    sight.PrivateData.RigidState = new RigidState { Pos = new Position { X = number }, Tick = number };
                }
            });
        }

        void Take()
        {
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            replicator.ApplyDiffBuffer(change);
            _match.Data.UpdateGameInfo(replicator.Game());
            _match.Announce();
            allocated = Math.Min(allocated, GC.GetAllocatedBytesForCurrentThread() - bytes);
        }
    }

    [Theory]
    [InlineData(900, 0, 1000)] // not yet
    [InlineData(1500, 50, 750)] // half way
    [InlineData(2001, 100, 500)] // closed
    public void The_storm_moves_by_the_servers_clock(long now, float x, float radius)
    {
        _match.Common.DeadZone = new DeadZoneInfo
        {
            StartTimeMs = 500, ContractStartTimeMs = 1000, EndTimeMs = 2000,
            PreCenter = new Position(), PreRadius = 1000, AfterCenter = new Position { X = 100 }, AfterRadius = 500,
        };
        _match.Send();
        Clock.SetUtc(1_000_000);
        TimeUtil.SetServerTimestamp(Clock.RealTime, now);
        Assert.Equal(new Vector3(x, 0, 0), _match.Data.circleData!.CurPos);
        Assert.Equal(radius, _match.Data.circleData.CurRadius);
    }

    [Fact]
    public void Points_with_equal_values_stay_as_many_as_they_were_and_begin_with_the_highest()
    {
        _match.Common.ClientConfig = new ConfigForClient { FinalDuelRankScoreFin = { 4, 10, 4, 8 } };
        _match.Send();
        Assert.Equal([10, 8, 4, 4], _match.Data.configData!.FinalDuelRankScoreFin);
    }

    [Theory]
    [InlineData("no JSON", 0)]
    [InlineData("""{"DataType":6,"Json":{"Pid":{}}}""", 0)] // an object where a text belongs
    [InlineData("""{"DataType":6,"Json":"{\"Pid\":{\"Team\":2,\"Index\":1},\"Uid\":0}"}""", 1)]
    [InlineData("""{"DataType":6,"Json":"{\"Pid\":{\"Team\":9,\"Index\":1}}"}""", 0)] // somebody who does not race
    [InlineData("""{"DataType":13,"Json":"{}"}""", 0)] // no final race yet
    public void An_arrival_told_by_another_player_reaches_his_duel(string text, int arrivals)
    {
        _match.Common.PK = new PKInfo { MatchList = { new PKMatchInfo { Id = 3, TargetPlayers = { new PKPlayer { Uid = 2, Team = 2, Index = 1 } } } } };
        _match.Send();
        int heard = 0;
        _match.Data.duelInfos.OriginDatas[3].OnPlayerArrived = _ => heard++;
        _match.Data.UpdateOpaqueAction(new PushOpaqueAction { Action = text });
        Assert.Equal(arrivals, heard);
    }

    [Fact]
    public void A_car_state_survives_the_wire()
    {
        PositionModel sent = new(5, new Vector3(1.5f, -2, 3), new Vector3(4, 5, 6), Quaternion.Identity, new Vector3(0.1f, 0.2f, 0.3f), -0.5f, 2);
        PositionInfo info = new() { Pos = new(), Vel = new(), Rot = new() };
        info.From(sent);
        Assert.Equal([-50000, 2, 10000, 20000, 30000], info.ExtraDatas);
        RemotePosition read = new();
        read.From(info);
        Assert.Equal(sent, read.GetPositionModel());
    }
}
