using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// What the rest of the game may ask of the lobby without knowing its parts.
public sealed partial class GamingPeripheralSystem
{
    /// <summary>Analytics file everything outside matches under this kind of game.</summary>
    internal const int LobbyGameType = 1099;

    private const string CarGuideIsDone = "InGameCarGuideIsDone";

    /// <summary>The car that is offered for less, as last told; null before the first answer.</summary>
    public NeedBuyCarGuideSc? buyCarGuideInfo;

    /// <summary>The player is being led to that car.</summary>
    public bool BuyCarGuiding { get; set; }

    public bool InGameCarGuideIsTrigger
    {
        get => CustomDataManager.Inst.GetBool(CarGuideIsDone, false);
        set
        {
            if (value != InGameCarGuideIsTrigger)
            {
                CustomDataManager.Inst.SetBool(CarGuideIsDone, value);
                CustomDataManager.Inst.SaveData().Forget();
            }
        }
    }

    private FriendModule Friends => GetModule<FriendModule>()!;

    private UserInfoModule Profile => GetModule<UserInfoModule>()!;

    private CarGarageModule Garage => GetModule<CarGarageModule>()!;

    private ChatModule Chat => GetModule<ChatModule>()!;

    private ActivityModule Activity => GetModule<ActivityModule>()!;

    public AddFriendState GetAddFriendBtnState(int uid) => Friends.GetAddFriendBtnState(uid);

    public void RequestAddFriend(int uid, int addSource, Action? onSuccess = null)
    {
        if (GetAddFriendBtnState(uid) == AddFriendState.CanAddFriend)
        {
            Friends.AddFriend(uid, addSource, onSuccess);
        }
    }

    public void AcceptFriendQuest(int uid, Action? onSuccess = null) => Friends.AcceptFriendQuest(uid, _ => onSuccess?.Invoke());

    public void RejectFriendQuest(int uid, Action? onSuccess = null) => Friends.RejectFriendQuest(uid, _ => onSuccess?.Invoke());

    public bool IsNewbie() => true;

    public void RequestBatchFetchUserInfo(List<int> uids, Action<object> onSuccess, Action<int, string>? onFailure = null) =>
        Profile.RequestBatchFetchUserInfo(uids, onSuccess, (code, message, _) => onFailure?.Invoke(code, message));

    public void RequestFetchUserInfo(int uid, Action<object> onSuccess, Action<int, string>? onFailure = null) =>
        Profile.RequestFullUserInfo(uid, onSuccess, (code, message, _) => onFailure?.Invoke(code, message));

    public void UpdateCarWheelTuningCache(int carId, in string data)
    {
        if (Profile.User is not { } user)
        {
            Kernel.Log.Error("UpdateCarWheelTuningCache error: nobody is signed in.");
            return;
        }

        user.WheelTuningMap[carId] = data;
    }

    public void RequestCarGarageListInfo() => Garage.UpdateCarGarageList(null);

    public void RequestCarDiscountInfo() =>
        HomeDataManager.Inst.ReqNeedBuyCarGuide(
            new NeedBuyCarGuideCs(),
            reply =>
            {
                buyCarGuideInfo = reply;
                Kernel.Event.Invoke(EventName.GarageDiscountInfoUpdate);
            },
            static (code, message, _) => Kernel.Log.Error($"ReqNeedBuyCarGuide Error: {code} {message}"));

    public long GetUserCoin() => Profile.UserExtraInfo?.Coin ?? 0;

    public long GetCurPingMs() => GetModule<CommonModule>()!.GetHeartBeatRespnseMs();

    public bool IsFriend(int uid) => Friends.IsFriend(uid);

    public bool IsMyFavoriteCar(int carId) => Garage.IsFavorite(carId);

    public bool IsUnlockCar(int carId) => Garage.IsUnlock(carId);

    public int RoamCar
    {
        get => Garage.RoamCar;
        set => Garage.RoamCar = value;
    }

    public int GetCarPrice(int carId) => Garage.PriceOf(carId);

    public bool IsDiscountCar(int carId, out int discountPrice)
    {
        bool isDiscounted = buyCarGuideInfo?.CarId == carId;
        discountPrice = isDiscounted ? buyCarGuideInfo!.Price : -1;
        return isDiscounted;
    }

    /// <summary>The microphone is switched on in the system's own settings; the player is told so.</summary>
    public void CaptureAudioPermissionConfirm() =>
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmPanel, new CommonConfirmParam
        {
            Title = Texts.Of("GarageCarPanel.cs_1"),
            Content = Texts.Of("GamingPeripheralSystemExtension.cs_1"),
        });

    public void ReqGetTencentUserSig(string uid, Action<string> successCallback, Action? failedCallback = null) =>
        HomeDataManager.Inst.ReqGetTencentUserSig(
            new GetTencentUserSigCs { Uid = uid },
            reply => successCallback?.Invoke(reply.UserSig),
            (_, _, _) => failedCallback?.Invoke());

    public int GetRoomUnReadLen() => Chat.GetUnReadRoomLen();

    /// <summary>Text, kind and sender; no text when nothing has been said.</summary>
    public (string? Text, int MessageType, int Uid) GetRoomLastMessageTxt() => Chat.GetRoomLastMessage() is { } last
        ? (last.CustomBroadcastMsg is { Param.Length: > 0 } news ? news.Param : UIUtils.GetChatMsgTxt(last), (int)last.MsgType, last.Uid)
        : (null, 0, 0);

    public int GetFriendsUnReadLen() => Chat.GetUnReadFriendAllLen();

    public (int Uid, string Name, string Text)? GetFriendNews() =>
        Chat.GetNews() is (ChatChannel.Friend, var line) ? (line.Uid, Friends.GetFriendName(line.Uid), UIUtils.GetChatMsgTxt(line)) : null;

    public long GetRoomLastMessageTimeStamp() => Chat.GetRoomLastMessage()?.TimestampMs ?? 0;

    public void FetchFriendList(Action? action) => Friends.FetchFriendList(_ => action?.Invoke());

    public Sprite? GetCachedAvatar(int uid) => Profile.GetCachedAvatar(uid);

    public Sprite? GetConfigAvatar(int id) => UIUtils.GetConfigHeadIcon(id);

    /// <summary>One of the first two, which are a woman and a man.</summary>
    public Sprite? GetRandomSystemAvatar() => UIUtils.GetConfigHeadIcon(RandomSource.Shared.Range(1, 3));

    public bool CheckGetAllSignReward() => Activity.CheckGetAllSignReward();

    public bool CheckHaveSignReward() => Activity.CheckHaveSignReward();

    public void OpenSignPanel()
    {
        if (Activity.HasSignCalendar)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.SignPanel);
        }
    }

    public void SendBroadcastChatMsg(string param, int msgId, Action<bool, int>? callback = null) =>
        Chat.SendBroadcastMsg(param, msgId, (isSent, code) =>
        {
            Kernel.Event.Invoke(UIEventName.OnRoomChatMsgUpdate);
            callback?.Invoke(isSent, code);
        });

    public void TrackBuyCarGuide(int step) =>
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("GameAction", new()
        {
            ["action"] = "触发购买车辆引导",
            ["game_type"] = LobbyGameType,
            ["step"] = step.ToString(System.Globalization.CultureInfo.InvariantCulture),
        });
}
