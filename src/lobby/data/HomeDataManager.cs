/*
 * Gathers the hall's requests: garage, match records, notices, ranking, version, questionnaire and
 * feedback. Every request method is a single call to ApiCalls.Post, where the message is written
 * as JSON, sent with a retry count of 3 and answered through a callback. Nothing is stored between
 * calls, so screens that need the same data either share a reply or ask twice. A new request needs
 * an operation in HttpOperations and its pair of message types before a method can be added here.
 */
using Pb;
using Tovan.Core.Single;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Home;

namespace VantorraV2.Home;

/// <summary>Garage, records, notices, leaderboard and the small change of the hall.</summary>
/// <remarks>Each call ends in exactly one of its callbacks, in a later frame. A failure has already been shown to the player.</remarks>
public sealed class HomeDataManager : Singleton<HomeDataManager>, IDataManager
{
    /// <summary>
    /// Private, so new HomeDataManager() does not compile elsewhere and the Singleton base remains
    /// the way in.
    /// </summary>
    private HomeDataManager()
    {
    }

    /// <summary>
    /// Has no work to do, since the class owns no subscriptions, timers or cached data.
    /// </summary>
    public void Register()
    {
    }

    /// <summary>
    /// Also empty: requests already under way are not cancelled by it, and their callbacks can
    /// still run after this.
    /// </summary>
    public void Unregister()
    {
    }

    /// <summary>
    /// Goes out with the same retry count as plain reads, because that count is set once in
    /// ApiCalls. The garage list is not fetched again; a caller showing it must do so after
    /// success.
    /// </summary>
    public void ReqBuyCarInGarage(BuyCarInGarageCs request, Action<BuyCarInGarageSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.BuyCarInGarage.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Each call posts again, even with an equal request, as no earlier list is kept.
    /// </summary>
    public void ReqFetchCarGarageList(FetchCarGarageListCs request, Action<FetchCarGarageListSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchCarGarageList.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Free play has its own operation and reply type; ReqFetchGameRecord does not include its
    /// result or call it.
    /// </summary>
    public void ReqFetchFreePlayRecord(FetchFreePlayRecordCs request, Action<FetchFreePlayRecordSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchFreePlayRecord.Post(request, successCallback, failedCallback);

    public void ReqFetchGameRecord(FetchGameRecordCs request, Action<FetchGameRecordSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchGameRecord.Post(request, successCallback, failedCallback);

    /// <summary>
    /// One answer per call. Nothing here polls, so a marker on screen stays as it is until somebody
    /// asks again.
    /// </summary>
    public void ReqFetchHotDot(FetchHotDotCs request, Action<FetchHotDotSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchHotDot.Post(request, successCallback, failedCallback);

    public void ReqFetchNotice(FetchNoticeCs request, Action<FetchNoticeSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchNotice.Post(request, successCallback, failedCallback);

    public void ReqFetchQuestionnaire(FetchQuestionnaireCs request, Action<FetchQuestionnaireSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchQuestionnaire.Post(request, successCallback, failedCallback);

    public void ReqFetchRankingChange(FetchRankingChangeCs request, Action<FetchRankingChangeSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchRankingChange.Post(request, successCallback, failedCallback);

    public void ReqFetchRankingLevelRank(FetchRankingLevelRankCs request, Action<FetchRankingLevelRankSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchRankingLevelRank.Post(request, successCallback, failedCallback);

    public void ReqFetchVersion(FetchVersionCs request, Action<FetchVersionSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchVersion.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Uses separate message types from ReqFetchVersion. Neither falls back on the other when it
    /// fails, so a caller that wants both tries them itself.
    /// </summary>
    public void ReqFetchVersionV2(FetchVersionV2Cs request, Action<FetchVersionV2Sc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FetchVersionV2.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Does not touch a questionnaire fetched earlier; the caller decides from the reply what to
    /// show next.
    /// </summary>
    public void ReqFinishQuestionnaire(FinishQuestionnaireCs request, Action<FinishQuestionnaireSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.FinishQuestionnaire.Post(request, successCallback, failedCallback);

    public void ReqGetTencentUserSig(GetTencentUserSigCs request, Action<GetTencentUserSigSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.GetTencentUserSig.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Sends one beat and no more. The rhythm belongs to the caller, and a failed beat is reported
    /// to failedCallback without another being scheduled here.
    /// </summary>
    public void ReqHeartbeat(HeartbeatCs request, Action<HeartbeatSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.Heartbeat.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Success says only that the reply could be read, not that the guide is needed; the caller
    /// must look into the reply for that.
    /// </summary>
    public void ReqNeedBuyCarGuide(NeedBuyCarGuideCs request, Action<NeedBuyCarGuideSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.NeedBuyCarGuide.Post(request, successCallback, failedCallback);

    public void ReqNotifyPlayerUpdateInRoom(NotifyPlayerUpdateInRoomCs request, Action<NotifyPlayerUpdateInRoomSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.NotifyPlayerUpdateInRoom.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Overlapping calls for the same car are neither joined nor held back, so quick toggling sends
    /// one request for each press that reaches this method.
    /// </summary>
    public void ReqSetCarGarageCarFavorite(SetCarGarageCarFavoriteCs request, Action<SetCarGarageCarFavoriteSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SetCarGarageCarFavorite.Post(request, successCallback, failedCallback);

    public void ReqSetDisplayedCar(SetDisplayedCarCs request, Action<SetDisplayedCarSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SetDisplayedCar.Post(request, successCallback, failedCallback);

    /// <summary>
    /// An unreadable reply ends in failedCallback with code -200 although the server has answered,
    /// so that code alone does not prove the unlock was refused.
    /// </summary>
    public void ReqUnlockGame(UnlockGameCs request, Action<UnlockGameSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UnlockGame.Post(request, successCallback, failedCallback);

    public void ReqUpdateGameRecordPublicLevel(UpdateGameRecordPublicLevelCs request, Action<UpdateGameRecordPublicLevelSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UpdateGameRecordPublicLevel.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Both callbacks may be left out, here as in the other requests; Post skips a null one. To
    /// pass only the failure handler, name the argument: failedCallback: handler.
    /// </summary>
    public void ReqUploadFeedback(UploadFeedbackCs request, Action<UploadFeedbackSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UploadFeedback.Post(request, successCallback, failedCallback);
}
