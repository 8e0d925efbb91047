/*
 * Signs in, or binds an account, in two halves with the player between them. Login starts Begin,
 * which gets a request token and opens LoginTwitterPanel; the number typed there comes through
 * GenerateAccessToken to Enter, which trades it for access tokens and sends those to
 * UserDataManager. Both halves share _client, whose tokens carry over from the first to the
 * second, and both drop their result if the attempt is no longer current.
 */
using System.Text.Json;
using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A sign-in with an account of X.</summary>
public sealed class LoginTwitter : LoginBase
{
    private const string House = "twitter";

    /// <summary>
    /// Replaced by Begin, so the reference also marks which attempt is the current one.
    /// </summary>
    private XWebClient _client = new();

    /// <summary>
    /// Carries the request token, so it is of use once GenerateRequestToken has succeeded; Begin
    /// opens the panel after that.
    /// </summary>
    public string AuthorizationAddress => _client.AuthorizationAddress;

    public override void Login()
    {
        base.Login();
        if (XWebClient.IsSetUp)
        {
            Begin().Forget();
        }
        else
        {
            Tip.Show(Texts.Of("LoginElsewhere.cs_1"));
            LoginFail();
        }
    }

    /// <summary>The player has seen the number and typed it in.</summary>
    public void GenerateAccessToken(string pin) => Enter(pin).Forget();

    private async GameTask Begin()
    {
        XWebClient client = _client = new XWebClient();
        bool isReady = await client.GenerateRequestToken();
        // State tells of an attempt that ended during the wait; the reference tells of one
        // followed by a new Login, when State could be Logining again.
        if (State != LoginState.Logining || client != _client)
        {
            return; // The player has turned back.
        }

        if (isReady)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.LoginTwitterPanel);
        }
        else
        {
            Fail("RequestToken Fail");
        }
    }

    private async GameTask Enter(string pin)
    {
        XWebClient client = _client;
        // Must be the client that got the request token: it signs this call with that token and
        // its secret, then replaces both with the access token's.
        bool isIn = await client.GenerateAccessToken(pin);
        if (State != LoginState.Logining || client != _client)
        {
            return;
        }

        // Closed before the result is looked at, so a refused number shuts the panel too.
        Kernel.Inst.UI!.ClosePanel(PanelName.LoginTwitterPanel);
        if (!isIn)
        {
            Fail("Get AccessToken Fail");
            return;
        }

        ThinkingDataImp.TrackLoginProgress("getToken", House, true, "");
        RequestUserData(client).Forget();
        if (IsBindingAccount)
        {
            UserDataManager.Inst.ReqBindTwitter(
                new BindTwitterCs { AccessToken = client.AccessToken, AccessTokenSecret = client.AccessTokenSecret },
                reply =>
                {
                    Profile.SetUserEntireInfoModelData(reply.UserInfo);
                    BindAccountSuccess();
                },
                BindAccountFail);
        }
        else
        {
            UserDataManager.Inst.ReqLoginTwitter(
                new LoginTwitterCs { AccessToken = client.AccessToken, AccessTokenSecret = client.AccessTokenSecret, Manufacturer = Device.Manufacturer },
                reply =>
                {
                    ThinkingDataImp.TrackLoginProgress("authorization", House, true, "");
                    TakeAccount(reply.Sid, reply.IsNew, reply.UserInfo, reply.GameCenterAddr);
                },
                (_, message, _) =>
                {
                    ThinkingDataImp.TrackLoginProgress("authorization", House, false, message);
                    LoginFail();
                });
        }
    }

    /// <summary>The sign-in does not wait for the picture.</summary>
    private async GameTask RequestUserData(XWebClient client)
    {
        if (await client.VerifyCredentials() is not { } answer)
        {
            return;
        }

        try
        {
            using JsonDocument user = JsonDocument.Parse(answer);
            // A JSON null fails the pattern and is passed over; a root that is no object, or an
            // address that is no string, throws InvalidOperationException, caught below.
            if (user.RootElement.TryGetProperty("profile_image_url", out JsonElement address) && address.GetString() is { } picture)
            {
                await DownloadImage(picture);
            }
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Warning($"X describes its user in a way that cannot be read: {error.Message}");
        }
    }

    private void Fail(string reason)
    {
        ThinkingDataImp.TrackLoginProgress("getToken", House, false, reason);
        Tip.Show(Texts.Of("LoginTwitter2.cs_1"));
        LoginFail();
    }
}
