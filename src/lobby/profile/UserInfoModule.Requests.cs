using Pb;
using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;

namespace Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

// What the lobby asks the servers about players.
public sealed partial class UserInfoModule
{
    private const int PublicRecords = 0;
    private const int PrivateRecords = 2;

    /// <summary>Calls back also when the account cannot be had.</summary>
    public void FetchSelfFullInfo(Action? callback) =>
        UserDataManager.Inst.ReqFetchSelfFullInfo(
            new FetchSelfFullInfoCs(),
            reply =>
            {
                if (reply.UserInfo is { } account)
                {
                    SetUserEntireInfoModelData(account);
                }

                callback?.Invoke();
            },
            (_, _, _) => callback?.Invoke());

    /// <summary>Calls back also when the profile cannot be had.</summary>
    public void OnFetchMyUserInfo(Action? callback) =>
        UserDataManager.Inst.ReqFetchFullUserInfo(
            new FetchFullUserInfoCs { TargetUid = Core.Core.Inst.Account!.Uid },
            reply =>
            {
                SetUser(reply.User);
                GameRecordList.Clear();
                GameRecordList.AddRange(reply.GameRecords);
                GameRecordPublicLevel = reply.GameRecordPublicLevel == PublicRecords;
                callback?.Invoke();
            },
            (_, _, _) => callback?.Invoke());

    public void RequestFullUserInfo(int uid, Action<FetchFullUserInfoSc> action, Action<int, string, ErrorSc>? onFailure = null) =>
        UserDataManager.Inst.ReqFetchFullUserInfo(new FetchFullUserInfoCs { TargetUid = uid }, action, onFailure);

    public void RequestBatchFetchUserInfo(List<int> uids, Action<BatchFetchUserInfoSc> onSuccess, Action<int, string, ErrorSc>? onFailure = null) =>
        UserDataManager.Inst.ReqBatchFetchUserInfo(new BatchFetchUserInfoCs { UidList = { uids } }, onSuccess, onFailure);

    public void RequestFetchHeadImgSignedUrl(string headImg, Action<FetchHeadImgSignedUrlSc>? onSuccess, Action<int, string, ErrorSc>? onFailure = null) =>
        UserDataManager.Inst.ReqFetchHeadImgSignedUrl(new FetchHeadImgSignedUrlCs { NewHeadImg = headImg }, onSuccess, onFailure);

    public void RequestSearchFriend(string str, Action<SearchUserDataSc>? action) =>
        UserDataManager.Inst.ReqSearchUserData(new SearchUserDataCs { Key = str }, action);

    public void RequestReportPlayerState(List<int> param, int rid, int state, int gamemode) =>
        UserDataManager.Inst.ReqReportPlayerState(new ReportPlayerStateCs { GameMode = gamemode, Rid = rid, State = state, Params = { param } });

    public void RequestUpdateGameRecordPublic(bool isPublic, Action<UpdateGameRecordPublicLevelSc> action) =>
        HomeDataManager.Inst.ReqUpdateGameRecordPublicLevel(
            new UpdateGameRecordPublicLevelCs { Level = isPublic ? PublicRecords : PrivateRecords },
            reply =>
            {
                GameRecordPublicLevel = reply.Switch?.GameRecordPublicLevel == PublicRecords;
                action(reply);
            });
}
