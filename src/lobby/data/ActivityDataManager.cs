/*
 * Turns activity and reward requests into HTTP posts, one method per operation. A method pairs its
 * request type with the matching HttpOperations entry and hands both callbacks to ApiCalls.Post,
 * which writes the JSON, reads the reply and picks the callback. The class holds no state, so
 * replies reach the caller only through the callbacks.
 */
using Pb;
using Tovan.Core.Single;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Activity;

namespace VantorraV2.Activity;

/// <summary>The sign-in calendar and the rewards for bound accounts.</summary>
/// <remarks>Each call ends in exactly one of its callbacks, in a later frame. A failure has already been shown to the player.</remarks>
public sealed class ActivityDataManager : Singleton<ActivityDataManager>, IDataManager
{
    /// <summary>
    /// Private, so that no outside code can make a second instance with new; callers go through the
    /// Singleton base.
    /// </summary>
    private ActivityDataManager()
    {
    }

    /// <summary>
    /// Empty because there is nothing to subscribe or load; IDataManager still demands it, and
    /// requests do not depend on it having run.
    /// </summary>
    public void Register()
    {
    }

    public void Unregister()
    {
    }

    public void ReqFetchAvailableActivityList(FetchAvailableActivityListCs request, Action<FetchAvailableActivityListSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchAvailableActivityList.Post(request, successCallback, failedCallback);

    public void ReqFetchBindReward(FetchBindRewardCs request, Action<FetchBindRewardSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchBindReward.Post(request, successCallback, failedCallback);

    public void ReqFetchBindThirdReward(FetchBindThirdRewardCs request, Action<FetchBindThirdRewardSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchBindThirdReward.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Only asks for the reward's state; claiming is the separate ReqReceiveCommunityBindReward,
    /// and neither calls the other.
    /// </summary>
    public void ReqFetchCommunityBindReward(FetchCommunityBindRewardCs request, Action<FetchCommunityBindRewardSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchCommunityBindReward.Post(request, successCallback, failedCallback);

    public void ReqFetchSignInActivityInfo(FetchSignInActivityInfoCs request, Action<FetchSignInActivityInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchSignInActivityInfo.Post(request, successCallback, failedCallback);

    public void ReqReceiveCommunityBindReward(ReceiveCommunityBindRewardCs request, Action<ReceiveCommunityBindRewardSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ReceiveCommunityBindReward.Post(request, successCallback, failedCallback);

    /// <summary>
    /// The calendar is not refreshed afterwards. A caller that shows it has to use the reply or ask
    /// again through ReqFetchSignInActivityInfo.
    /// </summary>
    public void ReqSignIn(SignInCs request, Action<SignInSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SignIn.Post(request, successCallback, failedCallback);
}
