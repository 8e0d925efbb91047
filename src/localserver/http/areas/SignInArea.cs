using System.Net;
using Pb;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.LocalServer;

/// <summary>What a client asks before it has a player, and how it gets one.</summary>
internal sealed class SignInArea(World world, IPEndPoint lobby)
{
    public void Register(HttpHandlers handlers)
    {
        // Empty replies: the installed version is right.
        handlers.On(HttpAccess.Start, HttpOperations.FetchVersion, static (_, _) => new FetchVersionSc());
        handlers.On(HttpAccess.Start, HttpOperations.FetchVersionV2, static (_, _) => new FetchVersionV2Sc());
        handlers.On(HttpAccess.Game, HttpOperations.FetchNotice, FetchNotice);

        handlers.On(HttpAccess.Game, HttpOperations.LoginGuest, LoginGuest);
        handlers.On(HttpAccess.Game, HttpOperations.LoginDebug, LoginDebug);

        // Nobody here can tell whether the credentials of other companies are genuine.
        handlers.Refuse(HttpOperations.LoginApple, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.LoginFacebook, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.LoginGoogle, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.LoginTwitter, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.BindApple, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.BindFacebook, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.BindGoogle, NoOutsideAccounts);
        handlers.Refuse(HttpOperations.BindTwitter, NoOutsideAccounts);

        handlers.On(HttpOperations.FetchSelfFullInfo, (call, _) => new FetchSelfFullInfoSc { UserInfo = Describe(call.Caller) });
    }

    private FetchNoticeSc FetchNotice(HttpCall call, FetchNoticeCs request) => world.Catalogue.News.Notice is { IsOn: true } notice
        ? new FetchNoticeSc { ShowNotice = notice.ReturnsEachTime, Id = notice.Id, Title = call.Say(notice.Title), Content = call.Say(notice.Text) }
        : new FetchNoticeSc();

    /// <summary>The account as its own player sees it.</summary>
    private UserEntireInfo Describe(Account account)
    {
        UserArea.ForgetWrongDates(account.Profile);
        account.Profile.RankLevel.EfficientCount = world.Catalogue.Rules.Rewards.DoubledPerDay - Rewards.LimitsOf(account).Doubled;
        return new UserEntireInfo
        {
            UserBaseInfo = account.Profile.UserBaseInfo,
            RankLevel = account.Profile.RankLevel,
            UserExtraInfo = account.Extra,
            NextUpdateNicknameTimestampMs = account.Profile.NextUpdateNicknameTimestampMs,
        };
    }

    private static Refusal NoOutsideAccounts() =>
        new(Refusal.Forbidden, "This server knows guests only.", ErrorCode.ParamError);

    private LoginGuestSc LoginGuest(HttpCall call, LoginGuestCs request)
    {
        if (call.DeviceId == "")
        {
            throw new Refusal(Refusal.BadRequest, "Refusal.NoDevice", ErrorCode.ParamError);
        }

        Account account = world.Accounts.GetGuest(call.DeviceId, out bool isNew);
        return new LoginGuestSc { Sid = world.Sessions.Open(account, call.Program), IsNew = isNew, UserInfo = Describe(account), GameCenterAddr = lobby.ToString() };
    }

    private LoginDebugSc LoginDebug(HttpCall call, LoginDebugCs request)
    {
        if (!world.Options.DeveloperMode || request.Uid <= 0)
        {
            throw new Refusal(Refusal.Forbidden, "Refusal.ByNumber", ErrorCode.ParamError);
        }

        Account account = world.Accounts.GetOrAdd(request.Uid, out bool isNew);
        return new LoginDebugSc { Sid = world.Sessions.Open(account, call.Program), IsNew = isNew, UserInfo = Describe(account), GameCenterAddr = lobby.ToString() };
    }
}
