using Google.Protobuf;
using Tovan.Protocol;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>Cars that follow a leader through free roam.</summary>
internal sealed class Convoys(FreeRoam match)
{
    /// <summary>When somebody joined last, by convoy.</summary>
    private readonly Dictionary<int, long> _changedMs = [];

    /// <summary>Convoys whose leader has sent somebody away: nobody comes along by himself any more, least of all the same driver.</summary>
    private readonly HashSet<int> _closed = [];
    private int _lastId;

    private RoamRules Rules => match.Rules.Roam;

    private Google.Protobuf.Collections.RepeatedField<FollowTeamInfo> All => match.Shared.FollowData.TeamList;

    public bool IsInOne(int uid) => Of(uid) is not null;

    public bool IsFollower(int uid) => Of(uid) is { } convoy && convoy.MemberList[0] != uid;

    /// <summary>Nobody behind a follower, nor behind who drives alone.</summary>
    public IEnumerable<int> FollowersOf(int uid) => Of(uid) is { } convoy && convoy.MemberList[0] == uid ? convoy.MemberList.Skip(1) : [];

    /// <summary>Somebody wants this leader's place, and waits for an answer.</summary>
    public bool IsDeciding(int uid) => Of(uid) is { ExchangeRequest.SourceUid: > 0 } convoy && convoy.MemberList[0] == uid;

    /// <param name="target">None when he has left the match.</param>
    public void Join(Driver driver, Driver? target)
    {
        FollowTeamInfo? convoy = target is null ? null : Of(target.Uid);
        Driver? leader = convoy is null ? target : match.Get(convoy.MemberList[0]);
        if (target is null || leader is { IsHuman: true, IsConnected: false })
        {
            throw Refuse(Refusal.NotFound, "This driver is not here.", RejectFollowReason.RejectFollowReasonDriverLeft);
        }

        if (driver == target || IsFollower(driver.Uid) || convoy?.MemberList.Contains(driver.Uid) == true || match.Duels.IsInDuel(driver.Uid))
        {
            throw Refuse(Refusal.Conflict, "You cannot follow this driver.", RejectFollowReason.RejectFollowReasonUndefined);
        }

        if (Places.Distance(driver.Place, target.Place) > Rules.ConvoyRange)
        {
            throw Refuse(Refusal.Conflict, "Too far away.", RejectFollowReason.RejectFollowReasonTooFar);
        }

        if (convoy?.MemberList.Count >= Rules.ConvoyCars)
        {
            throw Refuse(Refusal.Forbidden, "This convoy is full.", RejectFollowReason.RejectFollowReasonConvoyFull);
        }

        // Who leads a convoy hands it over to the next one.
        Leave(driver);
        if (convoy is null)
        {
            All.Add(convoy = new FollowTeamInfo { TeamId = ++_lastId, MemberList = { target.Uid }, ExchangeRequest = new RequestExchangeLeaderInfo() });
        }

        convoy.MemberList.Add(driver.Uid);
        _changedMs[convoy.TeamId] = match.NowMs;
    }

    /// <summary>A convoy of one is none, nor is one of computers alone.</summary>
    public void Leave(Driver driver)
    {
        if (Of(driver.Uid) is not { } convoy)
        {
            return;
        }

        RequestExchangeLeaderInfo request = convoy.ExchangeRequest;
        if (request.SourceUid == driver.Uid)
        {
            Forget(convoy);
        }
        else if (request.SourceUid > 0 && convoy.MemberList[0] == driver.Uid)
        {
            Reject(convoy, RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonLeaderLeft);
        }

        convoy.MemberList.Remove(driver.Uid);
        if (convoy.MemberList.Count < 2 || !convoy.MemberList.Any(uid => match.Get(uid).IsHuman))
        {
            All.Remove(convoy);
            _changedMs.Remove(convoy.TeamId);
            _closed.Remove(convoy.TeamId);
        }
    }

    public void Dismiss(Driver leader, Driver member)
    {
        FollowTeamInfo convoy = LedBy(leader);
        if (leader == member || !convoy.MemberList.Contains(member.Uid))
        {
            throw new Refusal(Refusal.NotFound, "This driver does not follow you.");
        }

        match.Tell(member, MatchPushes.KickedFromFollowGroup, new PushKickedFromFollowGroup { TeamId = convoy.TeamId });
        _closed.Add(convoy.TeamId);
        Leave(member);
    }

    /// <summary>To the others only: the leader would count its own stunts for ever.</summary>
    public void Spread(Driver leader, string text, ByteString bytes)
    {
        FollowTeamInfo convoy = LedBy(leader);
        match.Tell(
            driver => driver != leader && convoy.MemberList.Contains(driver.Uid),
            MatchPushes.BroadcastFollowGroupData,
            new PushBroadcastFollowGroupData { TeamId = convoy.TeamId, SenderUid = leader.Uid, CustomData = text, CustomBytes = bytes });
    }

    public void AskForLead(Driver driver)
    {
        FollowTeamInfo? convoy = Of(driver.Uid);
        if (convoy is null || convoy.MemberList[0] == driver.Uid)
        {
            throw new Refusal(Refusal.Conflict, "You follow nobody.");
        }

        Driver leader = match.Get(convoy.MemberList[0]);
        RejectExchangeFollowTeamLeaderReason reason = RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonUndefined;
        if (convoy.ExchangeRequest.SourceUid > 0)
        {
            reason = RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonLeaderDealingOtherExchangeRequest;
        }
        else if (match.Duels.IsDeciding(leader.Uid))
        {
            reason = RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonLeaderDealingPkRequest;
        }
        else if (match.Duels.IsInDuel(leader.Uid))
        {
            reason = RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonLeaderInPk;
        }
        else if (leader.Own.AutoRejectExchangeFollowTeamLeader)
        {
            reason = RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonDirectReject;
        }

        if (reason != RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonUndefined)
        {
            match.AfterReply(() => TellRejected(driver, reason));
            return;
        }

        convoy.ExchangeRequest = new RequestExchangeLeaderInfo { SourceUid = driver.Uid, ExpireTimestampms = match.NowMs + Rules.LeadAnswerMs };
        match.Tell(leader, MatchPushes.RequestExchangeFollowTeamLeader, new PushRequestExchangeFollowTeamLeader { RequestUid = driver.Uid });
    }

    public void AnswerForLead(Driver leader, bool isYes)
    {
        FollowTeamInfo convoy = LedBy(leader);
        if (convoy.ExchangeRequest.SourceUid == 0)
        {
            throw new Refusal(Refusal.NotFound, "Nobody is asking any more.");
        }

        if (!isYes)
        {
            Reject(convoy, RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonDirectReject);
            return;
        }

        int place = convoy.MemberList.IndexOf(convoy.ExchangeRequest.SourceUid);
        (convoy.MemberList[0], convoy.MemberList[place]) = (convoy.MemberList[place], convoy.MemberList[0]);
        Forget(convoy);
    }

    public void ThumbUp(Driver driver, int count)
    {
        if (count < 1 || Of(driver.Uid) is not { } convoy)
        {
            throw new Refusal(Refusal.Conflict, "You are in no convoy.");
        }

        match.Tell(member => convoy.MemberList.Contains(member.Uid), MatchPushes.FollowGroupThumbUp, new PushFollowGroupThumbUp { Uid = driver.Uid, Count = 1 });
    }

    public void Step(long now)
    {
        foreach (Driver driver in match.Humans)
        {
            // Nobody follows a car that has no driver any more.
            if (!driver.IsConnected && now - driver.AbsentSinceMs >= match.Rules.Absence.ConvoyMs)
            {
                Leave(driver);
            }
        }

        foreach (FollowTeamInfo convoy in All)
        {
            Driver leader = match.Get(convoy.MemberList[0]);
            long expires = convoy.ExchangeRequest.ExpireTimestampms;
            if (convoy.ExchangeRequest.SourceUid == 0)
            {
                KeepCompany(convoy, leader, now);
            }
            else if (now >= expires)
            {
                Reject(convoy, RejectExchangeFollowTeamLeaderReason.RejectExchangeFollowTeamLeaderReasonTimeout);
            }
            else if (!leader.IsHuman && now >= expires - Rules.LeadAnswerMs + Rules.ComputerAnswersMs)
            {
                AnswerForLead(leader, isYes: true);
            }
        }
    }

    /// <summary>Where a human drives with a computer driver, another one who is near and free comes along.</summary>
    private void KeepCompany(FollowTeamInfo convoy, Driver leader, long now)
    {
        if (leader is not { IsHuman: true, IsConnected: false } && convoy.MemberList.Count == 2 && !_closed.Contains(convoy.TeamId) && now - _changedMs[convoy.TeamId] >= Rules.ComputerAnswersMs && convoy.MemberList.Any(uid => !match.Get(uid).IsHuman)
            && match.Drivers.Find(driver => !driver.IsHuman && driver.IsIdle && !IsInOne(driver.Uid) && !match.Duels.IsInDuel(driver.Uid)
                && Places.Distance(driver.Place, leader.Place) <= Rules.ConvoyRange) is { } free)
        {
            Join(free, leader);
        }
    }

    private static Refusal Refuse(int code, string text, RejectFollowReason reason) =>
        new(code, text) { Reply = MatchOperations.JoinFollowGroup.WrapReply(new JoinFollowGroupRsp { Reason = (int)reason }) };

    private static void Forget(FollowTeamInfo convoy) => convoy.ExchangeRequest = new RequestExchangeLeaderInfo();

    private FollowTeamInfo? Of(int uid) => All.FirstOrDefault(convoy => convoy.MemberList.Contains(uid));

    private FollowTeamInfo LedBy(Driver leader) =>
        Of(leader.Uid) is { } convoy && convoy.MemberList[0] == leader.Uid ? convoy : throw new Refusal(Refusal.Forbidden, "You lead no convoy.");

    private void Reject(FollowTeamInfo convoy, RejectExchangeFollowTeamLeaderReason reason)
    {
        if (match.Find(convoy.ExchangeRequest.SourceUid) is { } asked)
        {
            TellRejected(asked, reason);
        }

        Forget(convoy);
    }

    private void TellRejected(Driver driver, RejectExchangeFollowTeamLeaderReason reason) =>
        match.Tell(driver, MatchPushes.RejectExchangeFollowTeamLeader, new PushRejectExchangeFollowTeamLeader { Reason = (int)reason });
}
