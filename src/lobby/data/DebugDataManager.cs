/*
 * Posts the console's requests for changing coins, ratings, sign-in days and time offsets. The
 * methods differ only in operation and message types; ApiCalls.Post does the sending and chooses
 * the callback. No result is kept here, so a changed value shows up elsewhere only once somebody
 * reads the reply or fetches it again.
 */
using Pb;
using Tovan.Core.Single;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Debug;

namespace VantorraV2.Debug;

/// <summary>What the developer's console asks for; servers refuse it to everybody else.</summary>
/// <remarks>Each call ends in exactly one of its callbacks, in a later frame. A failure has already been shown to the player.</remarks>
public sealed class DebugDataManager : Singleton<DebugDataManager>, IDataManager
{
    /// <summary>
    /// Blocks construction from outside, which leaves the Singleton base as the way to the
    /// instance.
    /// </summary>
    private DebugDataManager()
    {
    }

    /// <summary>
    /// Nothing to set up: the class has no fields or subscriptions. The method satisfies
    /// IDataManager.
    /// </summary>
    public void Register()
    {
    }

    public void Unregister()
    {
    }

    /// <summary>
    /// A refusal arrives in failedCallback with the server's code and message, plus its ErrorSc
    /// when the body can be read as one.
    /// </summary>
    public void ReqAddCoin(AddCoinCs request, Action<AddCoinSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.AddCoin.Post(request, successCallback, failedCallback);

    public void ReqChangeSignInStartDay(ChangeSignInStartDayCs request, Action<ChangeSignInStartDaySc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ChangeSignInStartDay.Post(request, successCallback, failedCallback);

    public void ReqGetPlayerDeltaTime(GetPlayerDeltaTimeCs request, Action<GetPlayerDeltaTimeSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.GetPlayerDeltaTime.Post(request, successCallback, failedCallback);

    public void ReqResetBuyCarGuide(ResetBuyCarGuideCs request, Action<ResetBuyCarGuideSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ResetBuyCarGuide.Post(request, successCallback, failedCallback);

    public void ReqResetSignIn(ResetSignInCs request, Action<ResetSignInSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.ResetSignIn.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Two requests sent back to back are not put in order here. To read the new value with
    /// ReqGetPlayerDeltaTime, send that from this call's successCallback.
    /// </summary>
    public void ReqSetPlayerDeltaTime(SetPlayerDeltaTimeCs request, Action<SetPlayerDeltaTimeSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.SetPlayerDeltaTime.Post(request, successCallback, failedCallback);

    public void ReqTestSign(TestSignCs request, Action<TestSignSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.TestSign.Post(request, successCallback, failedCallback);

    public void ReqUpdateMatchRating(UpdateMatchRatingCs request, Action<UpdateMatchRatingSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UpdateMatchRating.Post(request, successCallback, failedCallback);

    /// <summary>
    /// Independent of ReqUpdateMatchRating: setting one value sends nothing for the other.
    /// </summary>
    public void ReqUpdateRankLevel(UpdateRankLevelCs request, Action<UpdateRankLevelSc>? successCallback = null, Action<int, string, ErrorSc>? failedCallback = null) =>
        HttpOperations.UpdateRankLevel.Post(request, successCallback, failedCallback);
}
