/*
 * Carries the account requests: signing in, binding outside accounts, reading and changing
 * profiles, and saving the player's custom data. Each request method passes its message, the
 * matching operation and both callbacks to ApiCalls.Post, which does the rest. The class remembers
 * neither the signed-in player nor a profile; whatever a reply brings must be taken up in
 * successCallback. Calls are not queued either, so a step that depends on an earlier answer has to
 * be started from that answer's callback.
 */
using Pb;
using Tovan.Core.Single;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.User;

namespace VantorraV2.User;

/// <summary>The signed-in player's account and the profiles of others.</summary>
/// <remarks>Each call ends in exactly one of its callbacks, in a later frame. A failure has already been shown to the player.</remarks>
public sealed class UserDataManager : Singleton<UserDataManager>, IDataManager
{
    /// <summary>
    /// Stops outside code from creating a further instance; the shared one comes from the Singleton
    /// base.
    /// </summary>
    private UserDataManager()
    {
    }

    /// <summary>
    /// Empty, and no precondition for the requests below, which need the network module but nothing
    /// prepared here.
    /// </summary>
    public void Register()
    {
    }

    /// <summary>
    /// Signs nobody out and clears nothing, since no account data is held in this class.
    /// </summary>
    public void Unregister()
    {
    }

    /// <summary>
    /// Takes one request message for several players, which spares a loop over ReqFetchUserInfo and
    /// a callback per player.
    /// </summary>
    public void ReqBatchFetchUserInfo(BatchFetchUserInfoCs request, Action<BatchFetchUserInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BatchFetchUserInfo.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Binding and signing in are separate operations with their own message types: this call does
    /// not run ReqLoginApple, nor the reverse. The same split holds for the Facebook, Google and
    /// Twitter pairs.
    /// </summary>
    public void ReqBindApple(BindAppleCs request, Action<BindAppleSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BindApple.Post(request, successCallback, failedCallback);

    public void ReqBindFacebook(BindFacebookCs request, Action<BindFacebookSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BindFacebook.Post(request, successCallback, failedCallback);

    public void ReqBindGoogle(BindGoogleCs request, Action<BindGoogleSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BindGoogle.Post(request, successCallback, failedCallback);

    public void ReqBindTwitter(BindTwitterCs request, Action<BindTwitterSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BindTwitter.Post(request, successCallback, failedCallback);

    public void ReqFetchFullUserInfo(FetchFullUserInfoCs request, Action<FetchFullUserInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchFullUserInfo.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Only fetches the address and uploads no picture; ReqUpdateHeadImg is a further request that
    /// the caller has to send.
    /// </summary>
    public void ReqFetchHeadImgSignedUrl(FetchHeadImgSignedUrlCs request, Action<FetchHeadImgSignedUrlSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchHeadImgSignedUrl.Post(request, successCallback, failedCallback);

    public void ReqFetchRandNickname(FetchRandNicknameCs request, Action<FetchRandNicknameSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchRandNickname.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Its reply type differs from that of ReqFetchFullUserInfo, so code written for one needs its
    /// own handling for the other.
    /// </summary>
    public void ReqFetchSelfFullInfo(FetchSelfFullInfoCs request, Action<FetchSelfFullInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchSelfFullInfo.Post(request, successCallback, failedCallback);

    public void ReqFetchUserInfo(FetchUserInfoCs request, Action<FetchUserInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchUserInfo.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Pairs with ReqSaveCustomData. No copy of the answer stays here, so later changes by the
    /// caller are not sent until it saves them.
    /// </summary>
    public void ReqGetCustomData(GetCustomDataCs request, Action<GetCustomDataSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.GetCustomData.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Not started by the sign-in methods; the caller decides from its own data whether a new
    /// account needs it.
    /// </summary>
    public void ReqInitUserInfo(InitUserInfoCs request, Action<InitUserInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.InitUserInfo.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Nothing is done with the reply here. What the session needs from it must be taken in
    /// successCallback before requests that depend on it are sent.
    /// </summary>
    public void ReqLoginApple(LoginAppleCs request, Action<LoginAppleSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginApple.Post(request, successCallback, failedCallback);

    public void ReqLoginDebug(LoginDebugCs request, Action<LoginDebugSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginDebug.Post(request, successCallback, failedCallback);

    public void ReqLoginFacebook(LoginFacebookCs request, Action<LoginFacebookSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginFacebook.Post(request, successCallback, failedCallback);

    public void ReqLoginGoogle(LoginGoogleCs request, Action<LoginGoogleSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginGoogle.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Behaves like the other sign-ins from here on: a refusal brings the server's code and message
    /// to failedCallback, and no other way of signing in is tried.
    /// </summary>
    public void ReqLoginGuest(LoginGuestCs request, Action<LoginGuestSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginGuest.Post(request, successCallback, failedCallback);

    public void ReqLoginTwitter(LoginTwitterCs request, Action<LoginTwitterSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.LoginTwitter.Post(request, successCallback, failedCallback);

    public void ReqReportPlayerState(ReportPlayerStateCs request, Action<ReportPlayerStateSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ReportPlayerState.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Sends just what the request holds, with no merging against data read earlier. Two saves in
    /// quick succession are two independent posts, and this class does not settle which one the
    /// server handles last.
    /// </summary>
    public void ReqSaveCustomData(SaveCustomDataCs request, Action<SaveCustomDataSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SaveCustomData.Post(request, successCallback, failedCallback);

    public void ReqSaveWheelTuningInfo(SaveWheelTuningInfoCs request, Action<SaveWheelTuningInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SaveWheelTuningInfo.Post(request, successCallback, failedCallback);

    /// <summary>
    /// No delay or check on the input is applied, so a search box calling this on every keystroke
    /// posts every time. An older answer may come after a newer one, and the caller has to tell
    /// them apart.
    /// </summary>
    public void ReqSearchUserData(SearchUserDataCs request, Action<SearchUserDataSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SearchUserData.Post(request, successCallback, failedCallback);

    public void ReqUpdateHeadImg(UpdateHeadImgCs request, Action<UpdateHeadImgSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UpdateHeadImg.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Profiles fetched before stay unchanged in the caller's hands; take the new state from the
    /// reply or fetch it again.
    /// </summary>
    public void ReqUpdateUserInfo(UpdateUserInfoCs request, Action<UpdateUserInfoSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UpdateUserInfo.Post(request, successCallback, failedCallback);
}
