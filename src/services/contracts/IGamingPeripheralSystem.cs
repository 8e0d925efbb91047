using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The lobby as the rest of the game sees it: its states, the signed-in player and the player's friends and cars.</summary>
public interface IGamingPeripheralSystem
{
    void EnterState<T>() where T : class, ISubModule;

    void EnterState<T, P1>(P1 p1) where T : class, ISubModule;

    void EnterState<T, P1, P2>(P1 p1, P2 p2) where T : class, ISubModule;

    void EnterState<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : class, ISubModule;

    void EnterState(string moduleName);

    void EnterState<P1>(string moduleName, P1 p1);

    void EnterState<P1, P2>(string moduleName, P1 p1, P2 p2);

    void EnterState<P1, P2, P3>(string moduleName, P1 p1, P2 p2, P3 p3);

    /// <summary>Returns to the state below.</summary>
    void PopState();

    ISubModule? GetCurrentModule();

    void LeaveMainAndGarageScene();

    /// <summary>Its scenes load; what loads others meanwhile gets them into its own.</summary>
    bool IsOpeningHall { get; }

    void LeaveHall();

    void Logout();

    void LogoutFromGuide();

    /// <param name="reason">The term of what the player reads there, if he did not want to leave.</param>
    void GotoHallFromLoginOrNewbieGuide(string reason = "");

    void FetchLoginData();

    AddFriendState GetAddFriendBtnState(int uid);

    /// <summary>Does nothing, and calls nobody back, unless the player can be added.</summary>
    void RequestAddFriend(int uid, int addSource, Action? onSuccess = null);

    void AcceptFriendQuest(int uid, Action? onSuccess = null);

    void RejectFriendQuest(int uid, Action? onSuccess = null);

    bool IsNewbie();

    void RequestBatchFetchUserInfo(List<int> uids, Action<object> onSuccess, Action<int, string>? onFailure = null);

    void RequestFetchUserInfo(int uid, Action<object> onSuccess, Action<int, string>? onFailure = null);

    /// <summary>Keeps the own copy of a car's wheel tuning up to date; sends nothing.</summary>
    void UpdateCarWheelTuningCache(int carId, in string data);

    void RequestCarGarageListInfo();

    void RequestCarDiscountInfo();

    long GetUserCoin();

    long GetCurPingMs();

    bool IsFriend(int uid);

    bool IsMyFavoriteCar(int carId);

    bool IsUnlockCar(int carId);

    /// <summary>What free roam offers first: the car that the player has got or chosen there last; 0 for that of the hall.</summary>
    int RoamCar { get; set; }

    /// <summary>Coins, without a discount.</summary>
    int GetCarPrice(int carId);

    /// <summary>The price is -1 for a car without a discount.</summary>
    bool IsDiscountCar(int carId, out int discountPrice);

    void CaptureAudioPermissionConfirm();

    /// <summary>Asks for the signature with which a player enters voice rooms.</summary>
    void ReqGetTencentUserSig(string uid, Action<string> successCallback, Action? failedCallback = null);

    int GetRoomUnReadLen();

    /// <summary>Text, kind and sender of the room's last message; no text when there is none.</summary>
    (string? Text, int MessageType, int Uid) GetRoomLastMessageTxt();

    long GetRoomLastMessageTimeStamp();

    int GetFriendsUnReadLen();

    /// <summary>The newest line of a friend that waits to be read.</summary>
    (int Uid, string Name, string Text)? GetFriendNews();

    void FetchFriendList(Action? action);

    /// <summary>Null when no picture of that player is at hand.</summary>
    Sprite? GetCachedAvatar(int uid);

    /// <summary>One of the pictures that come with the game.</summary>
    Sprite? GetConfigAvatar(int id);

    Sprite? GetRandomSystemAvatar();

    bool InGameCarGuideIsTrigger { get; set; }

    /// <summary>Whether every day of the sign-in calendar has been claimed.</summary>
    bool CheckGetAllSignReward();

    bool CheckHaveSignReward();

    void OpenSignPanel();

    void SendBroadcastChatMsg(string param, int msgId, Action<bool, int>? callback = null);
}
