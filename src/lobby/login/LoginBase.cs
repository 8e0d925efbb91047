using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Http.PeripheralSystem.Global;
using ErrorSc = Pb.ErrorSc;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One way to sign in. What follows is the same for all: the account's own data, a character for a new player, and the hall.</summary>
public abstract class LoginBase
{
    private const double LongestWaitSeconds = 30;
    private const long LongestPictureBytes = 4 * 1024 * 1024;
    private const long MostPixels = 2048 * 2048;

    private Action? _onRenewed;
    private UserBaseInfo? _before;
    private Action? _onBindSuccess;
    private Action<int, string, ErrorSc, LoginType>? _onBindFail;

    public LoginState State { get; protected set; }

    public LoginType LoginType { get; set; }

    public bool IsBindingAccount { get; protected set; }

    public bool IsShowBindAccount => true;

    /// <summary>This sign-in has made the account.</summary>
    public bool IsNew { get; set; }

    public string Sid { get; set; } = "";

    public int Uid { get; set; }

    /// <summary>Host, colon and port of the lobby's socket server.</summary>
    public string GameCenterAddr { get; set; } = "";

    public string UserImageUrl { get; protected set; } = "";

    public Sprite? UserImage { get; private set; }

    protected static UserInfoModule Profile => GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!;

    public virtual void Login() => State = LoginState.Logining;

    public virtual void Logout()
    {
        State = LoginState.None;
        IsBindingAccount = false;
    }

    public virtual void LoginFail()
    {
        if (_onRenewed is not null)
        {
            // The player cannot go on here: he is told, and can sign in again.
            _onRenewed = null;
            GamingPeripheralSystem.Instance.Logout();
            return;
        }

        IsBindingAccount = false;
        State = LoginState.None;
    }

    public virtual void LoginSuccess()
    {
        if (_onRenewed is null)
        {
            Succeed().Forget();
            return;
        }

        Kernel.Inst.Account!.SetUid(Profile.UserBaseInfo?.Uid ?? 0);
        Kernel.Inst.Account.SetSid(Sid);
        if (Profile.UserBaseInfo is { Gender: not 0 } || _before is not { } self)
        {
            GoOn();
            return;
        }

        // Other servers, which have never seen him: he stays who he was.
        Profile.CreateCharacter(self.Gender, self.Nickname, self.HeadImg, _ => GoOn(), LoginFail);
    }

    /// <summary>A new session for a player who stays where he is.</summary>
    public void Renew(Action done)
    {
        (_onRenewed, _before) = (done, Profile.UserBaseInfo);
        Login();
    }

    public virtual void OnAppFocus(bool focus)
    {
    }

    public void GotoHallOrGuide() => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!.GotoHall();

    public void GotoHall() => EnterHall().Forget();

    public void BindAccount(Action? onBindSuccess, Action<int, string, ErrorSc, LoginType>? onBindFail)
    {
        _onBindSuccess = onBindSuccess;
        _onBindFail = onBindFail;
        IsBindingAccount = true;
        Login();
    }

    public virtual void BindAccountSuccess()
    {
        State = LoginState.Success;
        IsBindingAccount = false;
        Kernel.Event.Invoke(EventName.UI_BindAccountSuccess);
        _onBindSuccess?.Invoke();
        LoginModule.StoreLastType(LoginType);
    }

    public virtual void BindAccountFail(int code, string msg, ErrorSc errorSc)
    {
        IsBindingAccount = false;
        State = LoginState.Success;
        _onBindFail?.Invoke(code, msg, errorSc, LoginType);
    }

    public void OpenCommonConfirm(string Title, string Content) =>
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirm2Panel, new CommonConfirmParam { Title = Title, Content = Content });

    /// <summary>The answer that every sign-in request gets.</summary>
    protected void TakeAccount(string sid, bool isNew, UserEntireInfo? account, string gameCenterAddr)
    {
        if (account is not null)
        {
            Profile.SetUserEntireInfoModelData(account);
        }

        (Sid, IsNew, GameCenterAddr) = (sid, isNew, gameCenterAddr);
        LoginSuccess();
    }

    /// <summary>The picture that the player has at the other house. Without it nothing changes.</summary>
    protected async GameTask DownloadImage(string url)
    {
        UserImageUrl = url;
        WebRequest request = WebRequest.Get(url);
        request.MaxBytes = LongestPictureBytes;
        await request;
        if (request.IsSuccess && Texture.Decode(request.Data, "", MostPixels) is { } picture)
        {
            UserImage = UIUtils.ConvertTextureToSprite(picture);
        }
    }

    private void GoOn()
    {
        State = LoginState.Success;
        Action? done = _onRenewed;
        _onRenewed = null;
        CustomDataManager.Inst.ClearData();
        CustomDataManager.Inst.FetchNetData().Forget();
        GamingPeripheralSystem lobby = GamingPeripheralSystem.Instance;
        lobby.GetModule<CarGarageModule>()!.UpdateCarGarageList(null);
        lobby.GetModule<FriendModule>()!.GetFriendListInfo(null);
        done?.Invoke();
    }

    private async GameTask Succeed()
    {
        if (Profile.UserBaseInfo is not { } self)
        {
            State = LoginState.Success;
            return;
        }

        IsBindingAccount = false;
        Kernel.Inst.Account!.SetUid(self.Uid);
        Kernel.Inst.Account.SetSid(Sid);
        if (Kernel.Inst.GetModule<ISdk>() is { } analytics)
        {
            analytics.SetUid(self.Uid);
            if (IsNew)
            {
                analytics.TrackRegister(LoginType.ToString());
            }
        }

        if (LoginType != LoginType.Uid)
        {
            // The next start does not know which account a developer has named.
            LoginModule.StoreLastType(LoginType);
        }

        CustomDataManager.Inst.ClearData();
        bool hasOwnData = await CustomDataManager.Inst.FetchNetData();
        if (State != LoginState.Logining)
        {
            return; // Signed out meanwhile.
        }

        if (!hasOwnData)
        {
            // Without it guides would begin anew, and the next save would write over what the server has.
            LoginFail();
            return;
        }

        Kernel.Inst.GetModule<INewbieGuideManager>()?.InitData();
        bool hasCharacter = (Profile.UserBaseInfo?.Gender ?? 0) != 0;
        GamingPeripheralSystem.Instance.IsFirstEnterGame = !hasCharacter;
        if (hasCharacter)
        {
            GotoHallOrGuide();
        }
        else
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.LoginCharacterCreationPanel);
        }
    }

    /// <summary>Everything the hall shows is asked for at once. Whatever does not come, the hall opens without it.</summary>
    private async GameTask EnterHall()
    {
        if (Profile.UserBaseInfo is not { } self)
        {
            State = LoginState.Success;
            return;
        }

        Kernel.Inst.Account!.SetUid(self.Uid);
        Kernel.Inst.Account.SetSid(Sid);
        CrashReports.UserId = self.Uid.ToString(CultureInfo.InvariantCulture);

        GamingPeripheralSystem lobby = GamingPeripheralSystem.Instance;
        FriendModule friends = lobby.GetModule<FriendModule>()!;
        ActivityModule activity = lobby.GetModule<ActivityModule>()!;
        LoginModule login = lobby.GetModule<LoginModule>()!;
        CarGarageModule garage = lobby.GetModule<CarGarageModule>()!;
        activity.isLoginToFetchAvailableActivity = true;
        Action<Action>[] fetches =
        [
            done => friends.GetFriendListInfo(done, done),
            friends.GetMyFriendRequest,
            Profile.OnFetchMyUserInfo,
            activity.FetchAvailableActivityList,
            lobby.GetModule<CommonModule>()!.ReqFetchHotDot,
            login.FetchBindThirdReward,
            login.FetchCommunityBindReward,
            garage.UpdateCarGarageList,
            garage.OnFetchUnlockGameModeInfo,
        ];
        int missing = fetches.Length;
        foreach (Action<Action> fetch in fetches)
        {
            bool isAnswered = false;
            fetch(() =>
            {
                missing -= isAnswered ? 0 : 1;
                isAnswered = true;
            });
        }

        double patience = Clock.UnscaledTime + LongestWaitSeconds;
        await GameTask.Until(() => missing == 0 || Clock.UnscaledTime > patience);
        if (State == LoginState.None)
        {
            return; // Signed out meanwhile.
        }

        if (missing > 0)
        {
            Kernel.Log.Error($"The hall opens although {missing} of its questions have no answer.");
        }

        if (!lobby.CurIsMainOrGrageScene())
        {
            // Before the door closes, behind which there is nothing to see yet.
            Kernel.Inst.UI!.OpenPanel(PanelName.LoadingPanel);
            await GameTask.Until(() => Kernel.Inst.UI!.ActiveSelf(PanelName.LoadingPanel) || State == LoginState.None);
            if (State == LoginState.None)
            {
                Kernel.Inst.UI!.ClosePanel(PanelName.LoadingPanel);
                return;
            }
        }

        Kernel.Inst.GetModule<IGamingPeripheralSystem>()!.EnterState(nameof(HallModule), EnterHallSource.Login);
        State = LoginState.Success;
    }
}
