/*
 * Builds a table of typed request and reply pairs, one static row per call of the HTTP API, which
 * caller and server can share. A row is given nothing but its two message types: the HttpOperation
 * constructor reads their descriptors and derives area, name and path from the request's. The rows
 * are created together when the class is initialised, in the order they are written, and have no
 * setters afterwards. All comes last and gathers them by reflection through TableRows, so a new
 * operation needs a public static field above it and no registration elsewhere.
 */
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Debug;
using VantorraV2.Http.PeripheralSystem.Friend;
using VantorraV2.Http.PeripheralSystem.Home;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.Protocol;

/// <summary>Everything one can ask of the lobby's HTTP API, for those who ask and those who answer.</summary>
public static class HttpOperations
{
    // User
    public static readonly HttpOperation<BatchFetchUserInfoCs, BatchFetchUserInfoSc> BatchFetchUserInfo = new();
    /// <summary>
    /// The path comes from the message, not from the field: BindAppleCs loses its last two
    /// characters and gives the name BindApple, so the path ends in /BindApple. Renaming the field
    /// changes only C# callers, while renaming the schema message changes the path that both sides
    /// must agree on.
    /// </summary>
    public static readonly HttpOperation<BindAppleCs, BindAppleSc> BindApple = new();
    public static readonly HttpOperation<BindFacebookCs, BindFacebookSc> BindFacebook = new();
    public static readonly HttpOperation<BindGoogleCs, BindGoogleSc> BindGoogle = new();
    public static readonly HttpOperation<BindTwitterCs, BindTwitterSc> BindTwitter = new();
    /// <summary>
    /// The request type goes first, the reply second. Both have the same constraints, so a swapped
    /// pair still compiles, and since Cs and Sc are equally long even the name would come out as
    /// FetchFullUserInfo; only Request and Reply would be the wrong way round.
    /// </summary>
    public static readonly HttpOperation<FetchFullUserInfoCs, FetchFullUserInfoSc> FetchFullUserInfo = new();
    public static readonly HttpOperation<FetchHeadImgSignedUrlCs, FetchHeadImgSignedUrlSc> FetchHeadImgSignedUrl = new();
    public static readonly HttpOperation<FetchRandNicknameCs, FetchRandNicknameSc> FetchRandNickname = new();
    public static readonly HttpOperation<FetchSelfFullInfoCs, FetchSelfFullInfoSc> FetchSelfFullInfo = new();
    public static readonly HttpOperation<FetchUserInfoCs, FetchUserInfoSc> FetchUserInfo = new();
    /// <summary>
    /// Reading and saving custom data are two rows with two paths, because the verb is part of the
    /// message name. A row holds no HTTP method.
    /// </summary>
    public static readonly HttpOperation<GetCustomDataCs, GetCustomDataSc> GetCustomData = new();
    public static readonly HttpOperation<InitUserInfoCs, InitUserInfoSc> InitUserInfo = new();
    public static readonly HttpOperation<LoginAppleCs, LoginAppleSc> LoginApple = new();
    /// <summary>
    /// The heading over a group is for readers only. The area in the path is the last part of the
    /// schema package that declares the request, so moving a row to another group changes no path.
    /// </summary>
    public static readonly HttpOperation<LoginDebugCs, LoginDebugSc> LoginDebug = new();
    public static readonly HttpOperation<LoginFacebookCs, LoginFacebookSc> LoginFacebook = new();
    public static readonly HttpOperation<LoginGoogleCs, LoginGoogleSc> LoginGoogle = new();
    public static readonly HttpOperation<LoginGuestCs, LoginGuestSc> LoginGuest = new();
    public static readonly HttpOperation<LoginTwitterCs, LoginTwitterSc> LoginTwitter = new();
    public static readonly HttpOperation<ReportPlayerStateCs, ReportPlayerStateSc> ReportPlayerState = new();
    public static readonly HttpOperation<SaveCustomDataCs, SaveCustomDataSc> SaveCustomData = new();
    public static readonly HttpOperation<SaveWheelTuningInfoCs, SaveWheelTuningInfoSc> SaveWheelTuningInfo = new();
    public static readonly HttpOperation<SearchUserDataCs, SearchUserDataSc> SearchUserData = new();
    public static readonly HttpOperation<UpdateHeadImgCs, UpdateHeadImgSc> UpdateHeadImg = new();
    public static readonly HttpOperation<UpdateUserInfoCs, UpdateUserInfoSc> UpdateUserInfo = new();

    // Home
    public static readonly HttpOperation<BuyCarInGarageCs, BuyCarInGarageSc> BuyCarInGarage = new();
    public static readonly HttpOperation<FetchCarGarageListCs, FetchCarGarageListSc> FetchCarGarageList = new();
    public static readonly HttpOperation<FetchFreePlayRecordCs, FetchFreePlayRecordSc> FetchFreePlayRecord = new();
    public static readonly HttpOperation<FetchGameRecordCs, FetchGameRecordSc> FetchGameRecord = new();
    public static readonly HttpOperation<FetchHotDotCs, FetchHotDotSc> FetchHotDot = new();
    public static readonly HttpOperation<FetchNoticeCs, FetchNoticeSc> FetchNotice = new();
    public static readonly HttpOperation<FetchQuestionnaireCs, FetchQuestionnaireSc> FetchQuestionnaire = new();
    public static readonly HttpOperation<FetchRankingChangeCs, FetchRankingChangeSc> FetchRankingChange = new();
    public static readonly HttpOperation<FetchRankingLevelRankCs, FetchRankingLevelRankSc> FetchRankingLevelRank = new();
    public static readonly HttpOperation<FetchVersionCs, FetchVersionSc> FetchVersion = new();
    /// <summary>
    /// Only the closing Cs is cut, so the V2 stays in the name: FetchVersionV2Cs gives
    /// FetchVersionV2, a path of its own beside FetchVersion.
    /// </summary>
    public static readonly HttpOperation<FetchVersionV2Cs, FetchVersionV2Sc> FetchVersionV2 = new();
    public static readonly HttpOperation<FinishQuestionnaireCs, FinishQuestionnaireSc> FinishQuestionnaire = new();
    public static readonly HttpOperation<GetTencentUserSigCs, GetTencentUserSigSc> GetTencentUserSig = new();
    public static readonly HttpOperation<HeartbeatCs, HeartbeatSc> Heartbeat = new();
    public static readonly HttpOperation<NeedBuyCarGuideCs, NeedBuyCarGuideSc> NeedBuyCarGuide = new();
    public static readonly HttpOperation<NotifyPlayerUpdateInRoomCs, NotifyPlayerUpdateInRoomSc> NotifyPlayerUpdateInRoom = new();
    public static readonly HttpOperation<SetCarGarageCarFavoriteCs, SetCarGarageCarFavoriteSc> SetCarGarageCarFavorite = new();
    public static readonly HttpOperation<SetDisplayedCarCs, SetDisplayedCarSc> SetDisplayedCar = new();
    public static readonly HttpOperation<UnlockGameCs, UnlockGameSc> UnlockGame = new();
    public static readonly HttpOperation<UpdateGameRecordPublicLevelCs, UpdateGameRecordPublicLevelSc> UpdateGameRecordPublicLevel = new();
    public static readonly HttpOperation<UploadFeedbackCs, UploadFeedbackSc> UploadFeedback = new();

    // Friend
    public static readonly HttpOperation<AcceptFriendRequestCs, AcceptFriendRequestSc> AcceptFriendRequest = new();
    /// <summary>
    /// Keep one row for each request type. A second one would have the same path, and All would
    /// list both.
    /// </summary>
    public static readonly HttpOperation<AddFriendCs, AddFriendSc> AddFriend = new();
    public static readonly HttpOperation<DeleteFriendCs, DeleteFriendSc> DeleteFriend = new();
    public static readonly HttpOperation<FetchFriendListCs, FetchFriendListSc> FetchFriendList = new();
    public static readonly HttpOperation<FetchFriendRequestListCs, FetchFriendRequestListSc> FetchFriendRequestList = new();
    public static readonly HttpOperation<FetchMyRequestListCs, FetchMyRequestListSc> FetchMyRequestList = new();
    public static readonly HttpOperation<InviteFriendForGameCs, InviteFriendForGameSc> InviteFriendForGame = new();
    public static readonly HttpOperation<RejectFriendRequestCs, RejectFriendRequestSc> RejectFriendRequest = new();
    public static readonly HttpOperation<ResponseFriendInvitationForGameCs, ResponseFriendInvitationForGameSc> ResponseFriendInvitationForGame = new();

    // Activity
    public static readonly HttpOperation<FetchAvailableActivityListCs, FetchAvailableActivityListSc> FetchAvailableActivityList = new();
    public static readonly HttpOperation<FetchBindRewardCs, FetchBindRewardSc> FetchBindReward = new();
    public static readonly HttpOperation<FetchBindThirdRewardCs, FetchBindThirdRewardSc> FetchBindThirdReward = new();
    public static readonly HttpOperation<FetchCommunityBindRewardCs, FetchCommunityBindRewardSc> FetchCommunityBindReward = new();
    public static readonly HttpOperation<FetchSignInActivityInfoCs, FetchSignInActivityInfoSc> FetchSignInActivityInfo = new();
    public static readonly HttpOperation<ReceiveCommunityBindRewardCs, ReceiveCommunityBindRewardSc> ReceiveCommunityBindReward = new();
    /// <summary>
    /// A request's name has to end in Cs, as the constructor cuts two characters without looking at
    /// them: SignInCs becomes SignIn.
    /// </summary>
    public static readonly HttpOperation<SignInCs, SignInSc> SignIn = new();

    // Debug
    public static readonly HttpOperation<AddCoinCs, AddCoinSc> AddCoin = new();
    /// <summary>
    /// These rows enter All like the others, since it picks fields by type and visibility and not
    /// by heading.
    /// </summary>
    public static readonly HttpOperation<ChangeSignInStartDayCs, ChangeSignInStartDaySc> ChangeSignInStartDay = new();
    public static readonly HttpOperation<GetPlayerDeltaTimeCs, GetPlayerDeltaTimeSc> GetPlayerDeltaTime = new();
    public static readonly HttpOperation<ResetBuyCarGuideCs, ResetBuyCarGuideSc> ResetBuyCarGuide = new();
    public static readonly HttpOperation<ResetSignInCs, ResetSignInSc> ResetSignIn = new();
    public static readonly HttpOperation<SetPlayerDeltaTimeCs, SetPlayerDeltaTimeSc> SetPlayerDeltaTime = new();
    public static readonly HttpOperation<TestSignCs, TestSignSc> TestSign = new();
    public static readonly HttpOperation<UpdateMatchRatingCs, UpdateMatchRatingSc> UpdateMatchRating = new();
    public static readonly HttpOperation<UpdateRankLevelCs, UpdateRankLevelSc> UpdateRankLevel = new();

    /// <summary>
    /// Has to stay below the rows, because static initialisers run in textual order. A row written
    /// after it would still be null when the fields are read, and OfType drops nulls, so it would
    /// be missing without an error. A row that is private or a property would be missing too, as
    /// only public static fields are searched; that is also why this property does not find itself.
    /// The list is built once. Reflection promises no order of fields, so look rows up by path or
    /// type, not by position.
    /// </summary>
    public static IReadOnlyList<HttpOperation> All { get; } = TableRows.Of<HttpOperation>(typeof(HttpOperations));
}
