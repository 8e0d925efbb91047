using Room;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// What the hall's screens ask for.
public partial class HallModule
{
    private const string SawNewModes = "ShowNewModeGuide";

    /// <summary>Enough cars for ranked matches, and the player has not looked at them yet. Where there is nothing else, they are not new.</summary>
    internal static bool HasNewModes =>
        Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.ShowGameModeConfigs.DataList.Any(static mode => mode is { IsShow: true, IsRank: false }) == true
        && Lobby.GetModule<CarGarageModule>() is { UnLockLimitCar: > 0 } garage && garage.IsUnlockGameMode() && CustomDataManager.Inst.GetInt(SawNewModes, 0) == 0;

    /// <summary>The lessons have brought a car that is too good for the beginning of a match: the hall shows where it can be driven.</summary>
    public bool HasCarToRoamWith { get; set; }

    public List<CommonItemData> QuestionnaireRewards { get; } = [];

    public string QuestionUrl { get; private set; } = "";

    public bool IsFinishedQuestion { get; set; }

    public void MatchRace(Action success, Action? fail) => MatchRaceInTeam(success, fail);

    public void MatchRaceInTeam(Action success, Action? fail) => Connection?.RequestMatchInTeam(success, fail);

    public void MatchRaceSolo(Action callback) => Connection?.RequestQuickJoin(CurGameMode, (_, reply) =>
    {
        if (reply is not null)
        {
            callback();
        }
    });

    public void CancelMatch(Action<bool, CancelMatchRsp?> callback) => Connection?.RequestCancelMatch(callback);

    public void KickOutTeammate(int targetUid, Action<bool, KickRsp?> callback) => Connection?.RequestKick(targetUid, callback);

    /// <summary>The callback comes when the room has the mode.</summary>
    public void SetCurMode(int curMode, Action successcallback)
    {
        if (CurGameMode == curMode)
        {
            return;
        }

        if (Play?.RoomInfo is null)
        {
            CreateNewDefaultRoom(curMode, successcallback);
            return;
        }

        Connection?.RequestChangeRoomGameMode(curMode, () =>
        {
            successcallback();
            Kernel.LocalSave.SetInt(SettingsKey.SelectedGameMode, curMode);
        });
    }

    public bool IsLeader(int uid) => Play?.IsLeader(uid) == true;

    public bool IsReady(int uid) => uid != 0 && Play?.IsReady(uid) == true;

    /// <summary>The owner need not say so.</summary>
    public bool IsAllReady() => Play?.GetPlayerUidsInRoom().TrueForAll(uid => IsReady(uid) || IsLeader(uid)) != false;

    public void FetchRankingChange(Action<FetchRankingChangeSc> action) => HomeDataManager.Inst.ReqFetchRankingChange(new FetchRankingChangeCs(), action);

    public void ReqFetchQuestionnaire(Action<FetchQuestionnaireSc?, bool>? OnCallback) =>
        HomeDataManager.Inst.ReqFetchQuestionnaire(
            new FetchQuestionnaireCs(),
            reply =>
            {
                (QuestionUrl, IsFinishedQuestion) = (reply.Url, reply.Finished);
                QuestionnaireRewards.Clear();
                QuestionnaireRewards.AddRange(reply.Rewards.Select(static reward => new CommonItemData { ID = reward.ItemId, Num = reward.Num }));
                OnCallback?.Invoke(reply, true);
            },
            (_, _, _) => OnCallback?.Invoke(null, false));

    public void ReqFinishQuestionnaire(Action<FinishQuestionnaireSc?, bool>? OnCallback) =>
        HomeDataManager.Inst.ReqFinishQuestionnaire(
            new FinishQuestionnaireCs(),
            reply =>
            {
                OnCallback?.Invoke(reply, true);
                IsFinishedQuestion = true;
            },
            (_, _, _) => OnCallback?.Invoke(null, false));

    public void ReqUploadFeedback(List<string>? Options, string content, Action<bool>? OnFeedbackCallback) =>
        HomeDataManager.Inst.ReqUploadFeedback(
            new UploadFeedbackCs
            {
                Device = Device.Model,
                Level = Kernel.Inst.GetModule<IDeviceInfoManager>()?.GetGraphicsLevel().ToString() ?? "",
                Version = Config.AppConfig.ClientVersion ?? "",
                Options = { Options ?? [] },
                Content = content,
            },
            _ => OnFeedbackCallback?.Invoke(true),
            (_, _, _) => OnFeedbackCallback?.Invoke(false));

    internal static void RememberNewModes()
    {
        CustomDataManager.Inst.SetInt(SawNewModes, 1);
        CustomDataManager.Inst.SaveData().Forget();
    }
}
