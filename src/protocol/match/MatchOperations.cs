using VantorraV2;
using static VantorraV2.OpType;

namespace Tovan.Protocol;

/// <summary>Everything one can ask of the match server, for those who ask and those who answer.</summary>
public static class MatchOperations
{
    public static readonly MatchOperation<UpdatePositionReq, UpdatePositionRsp> UpdatePosition = new(OpTypeUpdatePosition);
    public static readonly MatchOperation<DuelReq, DuelRsp> Duel = new(OpTypeDuel);
    public static readonly MatchOperation<DebugReq, DebugRsp> Debug = new(OpTypeDebug);
    public static readonly MatchOperation<SelectBornReq, SelectBornRsp> SelectBorn = new(OpTypeSelectBorn);
    public static readonly MatchOperation<PickUpAirdropReq, PickUpAirdropRsp> PickUpAirdrop = new(OpTypePickUpAirdrop);
    public static readonly MatchOperation<PickUpCarPackReq, PickUpCarPackRsp> PickUpCarPack = new(OpTypePickUpCarPack);
    public static readonly MatchOperation<KillNeutralReq, KillNeutralRsp> KillNeutral = new(OpTypeKillNeutral);
    public static readonly MatchOperation<PurchaseReq, PurchaseRsp> Purchase = new(OpTypePurchase);
    public static readonly MatchOperation<FinishReq, FinishRsp> Finish = new(OpTypeFinish);
    public static readonly MatchOperation<SelectCarReq, SelectCarRsp> SelectCar = new(OpTypeSelectCar);
    public static readonly MatchOperation<UploadAIActionReq, UploadAIActionRsp> UploadAIAction = new(OpTypeUploadAIAction);
    public static readonly MatchOperation<WatchPlayerReq, WatchPlayerRsp> WatchPlayer = new(OpTypeWatchPlayer);
    public static readonly MatchOperation<ReportClientInfoReq, ReportClientInfoRsp> ReportClientInfo = new(OpTypeReportClientInfo);
    public static readonly MatchOperation<PutCustomFlagReq, PutCustomFlagRsp> PutCustomFlag = new(OpTypePutCustomFlag);
    public static readonly MatchOperation<JoinPkReq, JoinPkRsp> JoinPk = new(OpTypeJoinPk);
    public static readonly MatchOperation<ReviveTeammateReq, ReviveTeammateRsp> ReviveTeammate = new(OpTypeReviveTeammate);
    public static readonly MatchOperation<PickUpEquipmentReq, PickUpEquipmentRsp> PickUpEquipment = new(OpTypePickUpEquipment);
    public static readonly MatchOperation<DropEquipmentReq, DropEquipmentRsp> DropEquipment = new(OpTypeDropEquipment);
    public static readonly MatchOperation<UploadTrophyPositionReq, UploadTrophyPositionRsp> UploadTrophyPosition = new(OpTypeUploadTrophyPosition);
    public static readonly MatchOperation<UseSkillReq, UseSkillRsp> UseSkill = new(OpTypeUseSkill);
    public static readonly MatchOperation<ReportValidPosReq, ReportValidPosRsp> ReportValidAiPos = new(OpTypeReportValidAiPos);
    public static readonly MatchOperation<SetFollowReq, SetFollowRsp> SetFollow = new(OpTypeSetFollow);
    public static readonly MatchOperation<InviteFollowReq, InviteFollowRsp> InviteFollow = new(OpTypeInviteFollow);
    public static readonly MatchOperation<ReportVoiceStatusReq, ReportVoiceStatusRsp> ReportVoiceStatus = new(OpTypeReportVoiceStatus);
    public static readonly MatchOperation<ReportGroundTypeReq, ReportGroundTypeRsp> ReportGroundType = new(OpTypeReportGroundType);
    public static readonly MatchOperation<JoinFollowGroupReq, JoinFollowGroupRsp> JoinFollowGroup = new(OpTypeJoinFollowGroup);
    public static readonly MatchOperation<LeaveFollowGroupReq, LeaveFollowGroupRsp> LeaveFollowGroup = new(OpTypeLeaveFollowGroup);
    public static readonly MatchOperation<KickFollowGroupMemberReq, KickFollowGroupMemberRsp> KickFollowGroupMember = new(OpTypeKickFollowGroupMember);
    public static readonly MatchOperation<BroadcastFollowGroupDataReq, BroadcastFollowGroupDataRsp> BroadcastFollowGroupData = new(OpTypeBroadcastFollowGroupData);
    public static readonly MatchOperation<FinishEvaluationCycleReq, FinishEvaluationCycleRsp> FinishEvaluationCycle = new(OpTypeFinishEvaluationCycle);
    public static readonly MatchOperation<ReportEvaluationRecordReq, ReportEvaluationRecordRsp> ReportEvaluationRecord = new(OpTypeReportEvaluationRecord);
    public static readonly MatchOperation<TakeoverUnitReq, TakeoverUnitRsp> TakeoverUnit = new(OpTypeTakeoverUnit);
    public static readonly MatchOperation<UpdateUnitPositionReq, UpdateUnitPositionRsp> UpdateUnitPosition = new(OpTypeUpdateUnitPosition);
    public static readonly MatchOperation<GoalScoreReq, GoalScoreRsp> GoalScore = new(OpTypeGoalScore);
    public static readonly MatchOperation<ReportAreaDurationReq, ReportAreaDurationRsp> ReportAreaDuration = new(OpTypeReportAreaDuration);
    public static readonly MatchOperation<N2OSpeedUpReq, N2OSpeedUpRsp> N2OSpeedUp = new(OpTypeN2OSpeedUp);
    public static readonly MatchOperation<ReportN2OStatusReq, ReportN2OStatusRsp> ReportN2OStatus = new(OpTypeReportN2OStatus);
    public static readonly MatchOperation<ReportCameraUsageDurationReq, ReportCameraUsageDurationRsp> ReportCameraUsageDuration = new(OpTypeReportCameraUsageDuration);
    public static readonly MatchOperation<FreeRoamVoiceStateReq, FreeRoamVoiceStateRsp> FreeRoamVoiceState = new(OpTypeFreeRoamVoiceState);
    public static readonly MatchOperation<FreeRoamAudioStateReq, FreeRoamAudioStateRsp> FreeRoamAudioState = new(OpTypeFreeRoamAudioState);
    public static readonly MatchOperation<RequestReloadUserInfoReq, RequestReloadUserInfoRsp> RequestReloadUserInfo = new(OpTypeRequestReloadUserInfo);
    public static readonly MatchOperation<RequestFreeRoamPkReq, RequestFreeRoamPkRsp> RequestFreeRoamPk = new(OpTypeRequestFreeRoamPk);
    public static readonly MatchOperation<ResponseFreeRoamPkRequestReq, ResponseFreeRoamPkRequestRsp> ResponseFreeRoamPkRequest = new(OpTypeResponseFreeRoamPkRequest);
    public static readonly MatchOperation<FinishFreeRoamPkReq, FinishFreeRoamPkRsp> FinishFreeRoamPk = new(OpTypeFinishFreeRoamPk);
    public static readonly MatchOperation<RequestExchangeFollowTeamLeaderReq, RequestExchangeFollowTeamLeaderRsp> RequestExchangeFollowTeamLeader = new(OpTypeRequestExchangeFollowTeamLeader);
    public static readonly MatchOperation<ResponseExchangeFollowTeamLeaderReq, ResponseExchangeFollowTeamLeaderRsp> ResponseExchangeFollowTeamLeader = new(OpTypeResponseExchangeFollowTeamLeader);
    public static readonly MatchOperation<UpdateAutoRejectExchangeFollowTeamLeaderReq, UpdateAutoRejectExchangeFollowTeamLeaderRsp> UpdateAutoRejectExchangeFollowTeamLeader = new(OpTypeUpdateAutoRejectExchangeFollowTeamLeader);
    public static readonly MatchOperation<FollowGroupThumbUpReq, FollowGroupThumbUpRsp> FollowGroupThumbUp = new(OpTypeFollowGroupThumbUp);
    public static readonly MatchOperation<UpdateWheelTuningReq, UpdateWheelTuningRsp> UpdateWheelTuning = new(OpTypeUpdateWheelTuning);
    public static readonly MatchOperation<ReceiveFreeRoamRewardReq, ReceiveFreeRoamRewardRsp> ReceiveFreeRoamReward = new(OpTypeReceiveFreeRoamReward);
    public static readonly MatchOperation<SendEmojiReq, SendEmojiRsp> SendEmoji = new(OpTypeSendEmoji);
    public static readonly MatchOperation<SyncFreeRoamRewardReq, SyncFreeRoamRewardRsp> SyncFreeRoamReward = new(OpTypeSyncFreeRoamReward);
    public static readonly MatchOperation<BroadcastNearbyReq, BroadcastNearbyRsp> BroadcastNearby = new(OpTypeBroadcastNearby);
    public static readonly MatchOperation<SaveCustomPayloadReq, SaveCustomPayloadRsp> SaveCustomPayload = new(OpTypeSaveCustomPayload);
    public static readonly MatchOperation<JoinGameReq, JoinGameRsp> JoinGame = new(OpTypeJoinGame);
    public static readonly MatchOperation<ExitGameReq, ExitGameRsp> ExitGame = new(OpTypeExitGame);
    public static readonly MatchOperation<ServerPingReq, ServerPingRsp> ServerPing = new(OpTypeServerPing);
    public static readonly MatchOperation<GetAllGameInfoReq, GetAllGameInfoRsp> GetAllGameInfo = new(OpTypeGetAllGameInfo);
    public static readonly MatchOperation<OpaqueActionReq, OpaqueActionRsp> OpaqueAction = new(OpTypeOpaqueAction);
    public static readonly MatchOperation<CreateGameReq, CreateGameRsp> CreateGame = new(OpTypeCreateGame);

    public static IReadOnlyList<SocketOperation> All { get; } = TableRows.Of<SocketOperation>(typeof(MatchOperations));
}
