/*
 * Shares one run among the cars of a convoy. OnUpdate rereads the team first, since the place in
 * it decides the role: place 0 with company leads, a higher place follows, and anyone else drops
 * what was gathered. In the leader, system events and drift changes pile up in _localSnapshot as
 * mask bits, and the next update sends them as one packet. In a follower, pushes go through
 * OnReceiveSnapshot to Apply, which waits and then replays stunts, drifting and the end of the run
 * on the local system.
 */
using cfg;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.Network;
using VantorraV2;
using Mask = Vantorra.Logic.GoodGood.GoodGoodFrameSnapshot.Mask;

namespace Vantorra.Logic.GoodGood;

/// <summary>In a convoy the leader does the stunts, and all who follow him score with him, each when he gets there.</summary>
internal sealed class NetworkScorer : IDisposable
{
    private const int DummySyncIntervalMs = 2000;
    private const int ReceiveSnapshotTimeout = 3000;

    /// <summary>Seconds between two cars of a convoy.</summary>
    private const double SecondsBehind = 0.4;

    /// <summary>The clock's unit on the wire.</summary>
    private const long MsPerUnit = 10_000;

    private readonly GoodGoodSystem _system;
    private readonly BroadcastFollowGroupDataReq _req = new();
    private readonly GameLogicConnection? _connection = GameLogicConnection.Inst;
    private readonly CancellationTokenSource _life = new();
    private GoodGoodFrameSnapshot _localSnapshot;
    private bool _leaderDrifting;
    private float _leaderBroadcastTimer;
    private float _memberTimeoutTimer;
    private int _teamSize;
    private int _followIndex = -1;

    public NetworkScorer(GoodGoodSystem system)
    {
        _system = system;
        system.OnNewMul += OnNewMul;
        system.OnCycleEnd += OnCycleEnd;
        _connection?.OnBroadcastFollowGroupData += OnReceiveSnapshot;
    }

    /// <summary>Somebody else's stunts count for this player.</summary>
    public bool following { get; private set; }

    private bool IsLeader => !following && _teamSize > 1;

    public void Dispose()
    {
        // Ends the waits in Apply, so that no snapshot still under way is played on the system
        // afterwards.
        _life.Cancel();
        _system.OnNewMul -= OnNewMul;
        _system.OnCycleEnd -= OnCycleEnd;
        _connection?.OnBroadcastFollowGroupData -= OnReceiveSnapshot;
    }

    public void OnUpdate(float dt)
    {
        ReadTeamInfo();
        if (following)
        {
            OnMemberUpdate(dt);
        }
        else if (IsLeader)
        {
            OnLeaderUpdate(dt);
        }
        else
        {
            // Nobody was there to hear it; the next convoy has not driven with him.
            _localSnapshot = default;
        }
    }

    private void ReadTeamInfo()
    {
        FollowTeamInfoModelData? team = DataUtils.followData?.MyTeam();
        // -1 stands for no team or no player data and 0 for the leader; only a higher place makes
        // a follower.
        int place = team is null || DataUtils.MyData is not { } self ? -1 : team.Index(self.Uid);
        (following, _teamSize, _followIndex) = (place > 0, place < 0 ? 0 : team!.MemberList.Count, place);
    }

    private void OnLeaderUpdate(float dt)
    {
        _leaderBroadcastTimer += dt * 1000;
        // Only a change is told: the flag holds the last state sent, and Clear leaves it alone.
        if (_system.EarnsByDrifting != _localSnapshot.drifting)
        {
            _localSnapshot.drifting = !_localSnapshot.drifting;
            _localSnapshot.mask |= Mask.Drifting;
        }

        // The timer restarts with each broadcast, so this comes after 2 s of silence, within the 3
        // s that followers wait.
        if (_leaderBroadcastTimer > DummySyncIntervalMs)
        {
            _localSnapshot.mask |= Mask.DummySync;
        }

        if (_localSnapshot.mask != Mask.None)
        {
            BroadcastSnapshot();
        }
    }

    private void OnMemberUpdate(float dt)
    {
        _memberTimeoutTimer += dt * 1000;
        // After more than 3 s of silence the flag falls, and it stays down until Apply sets it
        // from another snapshot.
        _leaderDrifting &= _memberTimeoutTimer <= ReceiveSnapshotTimeout;
        if (_leaderDrifting)
        {
            // Rounded up at each update: a basePoint of 100 and a dt of 0.016 give 1.6, so 2
            // points.
            _system.AddScore((uint)MathF.Ceiling(_system.basePoint * dt));
        }
    }

    private void BroadcastSnapshot()
    {
        // Milliseconds would not fit an int; 1,700,000,000,000 of them become 170,000,000.
        _localSnapshot.sendTime = (int)(TimeUtil.GetServerTimestamp() / MsPerUnit);
        _req.CustomBytes = _localSnapshot.Serialize();
        _connection?.RequestBroadcastFollowGroupData(_req, null);
        _localSnapshot.Clear();
        _leaderBroadcastTimer = 0;
    }

    private void OnNewMul(GoodGoodMulKey key)
    {
        if (IsLeader)
        {
            _localSnapshot.AddMulKey(key);
            _localSnapshot.mask |= Mask.MulKey;
        }
    }

    private void OnCycleEnd()
    {
        if (IsLeader)
        {
            _localSnapshot.mask |= Mask.Stop;
        }
    }

    private void OnReceiveSnapshot(PushBroadcastFollowGroupData push)
    {
        // Reset before decoding and delay, so even a broken packet counts as a sign of life.
        _memberTimeoutTimer = 0;
        if (!GoodGoodFrameSnapshot.TryDeserialize(push.CustomBytes.Span, out GoodGoodFrameSnapshot snapshot))
        {
            Core.Log.Error("A convoy's stunts came cut off.");
        }
        else if (snapshot.mask == Mask.None)
        {
            Core.Log.Error($"收到了不可能出现的空快照: {push} 是否存在作弊行为?");
        }
        else
        {
            Apply(snapshot).Forget();
        }
    }

    private async GameTask Apply(GoodGoodFrameSnapshot snapshot)
    {
        if (_followIndex > 0)
        {
            // The car at place 2 waits 0.8 s.
            await GameTask.Delay(_followIndex * SecondsBehind, _life.Token);
        }

        // Who leads or drives alone takes nothing from others; he may have left while this was under way.
        if (!following)
        {
            return;
        }

        _leaderDrifting = snapshot.drifting;
        foreach (GoodGoodMulKey key in snapshot.Keys)
        {
            _system.AddMul(key);
        }

        // Comes last, so that stunts in the same snapshot are added before the run ends.
        if (snapshot.mask.HasFlag(Mask.Stop) && _system.scoring)
        {
            _system.StopCycle();
        }
    }
}
