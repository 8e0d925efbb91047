/*
 * Sends the friend list, friend request and game invitation calls. Each method hands its request
 * to ApiCalls.Post together with the operation that fixes path and reply type, and the outcome
 * comes back through one of the two callbacks. No list is cached, so accepting, rejecting or
 * deleting leaves lists already fetched by a caller as they were.
 */
using Pb;
using Tovan.Core.Single;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Friend;

namespace VantorraV2.Friend;

/// <summary>Friends, their requests and invitations.</summary>
/// <remarks>Each call ends in exactly one of its callbacks, in a later frame. A failure has already been shown to the player.</remarks>
public sealed class FriendDataManager : Singleton<FriendDataManager>, IDataManager
{
    /// <summary>
    /// Keeps construction inside the class, so that callers share the instance the Singleton base
    /// gives out.
    /// </summary>
    private FriendDataManager()
    {
    }

    /// <summary>
    /// Does nothing, as there are no server pushes or events to listen to here; incoming requests
    /// are seen only by fetching them.
    /// </summary>
    public void Register()
    {
    }

    public void Unregister()
    {
    }

    /// <summary>
    /// Sends the acceptance alone. A screen showing both friends and open requests has to update
    /// the two itself, for example by fetching them again from successCallback.
    /// </summary>
    public void ReqAcceptFriendRequest(AcceptFriendRequestCs request, Action<AcceptFriendRequestSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.AcceptFriendRequest.Post(request, successCallback, failedCallback);

    public void ReqAddFriend(AddFriendCs request, Action<AddFriendSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.AddFriend.Post(request, successCallback, failedCallback);

    public void ReqDeleteFriend(DeleteFriendCs request, Action<DeleteFriendSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.DeleteFriend.Post(request, successCallback, failedCallback);

    public void ReqFetchFriendList(FetchFriendListCs request, Action<FetchFriendListSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchFriendList.Post(request, successCallback, failedCallback);

    public void ReqFetchFriendRequestList(FetchFriendRequestListCs request, Action<FetchFriendRequestListSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchFriendRequestList.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Has its own reply type, apart from ReqFetchFriendRequestList, so the two results cannot
    /// share one callback.
    /// </summary>
    public void ReqFetchMyRequestList(FetchMyRequestListCs request, Action<FetchMyRequestListSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchMyRequestList.Post(request, successCallback, failedCallback);

    /// <summary>
    /// A success means that the server's reply to the invitation could be read. It does not carry
    /// over to the friend's answer, which is sent with ReqResponseFriendInvitationForGame.
    /// </summary>
    public void ReqInviteFriendForGame(InviteFriendForGameCs request, Action<InviteFriendForGameSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.InviteFriendForGame.Post(request, successCallback, failedCallback);

    public void ReqRejectFriendRequest(RejectFriendRequestCs request, Action<RejectFriendRequestSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.RejectFriendRequest.Post(request, successCallback, failedCallback);

    public void ReqResponseFriendInvitationForGame(ResponseFriendInvitationForGameCs request, Action<ResponseFriendInvitationForGameSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ResponseFriendInvitationForGame.Post(request, successCallback, failedCallback);
}
