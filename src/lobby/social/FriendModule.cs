using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Friend;
using VantorraV2.Http.PeripheralSystem.Friend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's friends, and who wants to become one.</summary>
public sealed class FriendModule : BaseSubModule
{
    public override string GetModuleName() => nameof(FriendModule);

    /// <summary>Calls back also when the list cannot be had.</summary>
    public void GetFriendListInfo(Action? done) => FetchFriendList(_ => done?.Invoke(), () => done?.Invoke());

    /// <summary>Calls back also when the list cannot be had.</summary>
    public void GetMyFriendRequest(Action? done) =>
        FriendDataManager.Inst.ReqFetchMyRequestList(new FetchMyRequestListCs(), _ => done?.Invoke(), (_, _, _) => done?.Invoke());

    public void FetchFriendList(Action<FetchFriendListSc>? action, Action? failAction = null) =>
        FriendDataManager.Inst.ReqFetchFriendList(new FetchFriendListCs(), action, (_, _, _) => failAction?.Invoke());

    public AddFriendState GetAddFriendBtnState(int uid) => AddFriendState.CanAddFriend;

    public void AddFriend(int uid, int addSource, Action? onSuccess) =>
        FriendDataManager.Inst.ReqAddFriend(new AddFriendCs { TargetUid = uid }, _ => onSuccess?.Invoke());

    public void AcceptFriendQuest(int uid, Action? action) =>
        FriendDataManager.Inst.ReqAcceptFriendRequest(new AcceptFriendRequestCs { FromUid = uid }, _ => action?.Invoke());

    public void RejectFriendQuest(int uid, Action? action) =>
        FriendDataManager.Inst.ReqRejectFriendRequest(new RejectFriendRequestCs { FromUid = uid }, _ => action?.Invoke());

    public bool IsFriend(int uid) => false;
}
