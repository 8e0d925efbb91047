using System.Net;
using System.Text;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>Accounts of other houses, and the players' community.</summary>
public sealed class OtherHousesTests : LobbyWorld
{
    /// <summary>The example in the protocol's own description.</summary>
    [Fact]
    public void Requests_to_X_are_signed_as_it_expects() => Assert.Equal(
        "MdpQcU8iPSUjWoN/UDMsK2sui9I=",
        XWebClient.Sign(
            "GET",
            "http://photos.example.net/photos",
            [
                ("oauth_consumer_key", "dpf43f3p2l4k3l03"), ("oauth_token", "nnch734d00sl2jdk"), ("oauth_signature_method", "HMAC-SHA1"),
                ("oauth_timestamp", "137131202"), ("oauth_nonce", "chapoH"), ("file", "vacation.jpg"), ("size", "original"),
            ],
            "kd94hf93k423kf44",
            "pfkkdhi9sl3r4s00"));

    [Fact]
    public void The_number_that_X_shows_is_typed_in_and_whatever_goes_wrong_the_door_stays_open()
    {
        using HttpListener house = StartHouse();
        ConfigManager.Inst.SetProperty(AppConst.XConsumerKey, "key");
        ConfigManager.Inst.SetProperty(AppConst.XConsumerSecret, "secret");
        EnterHall();
        LoginModule module = Lobby.GetModule<LoginModule>()!;
        bool isAnswered = false;
        module.BindAccount(LoginType.Twitter, null, (_, _, _, _) => isAnswered = true);
        WaitUntil(static () => IsOpen(PanelName.LoginTwitterPanel), "the question for the number");
        Part<InputField>(PanelName.LoginTwitterPanel, "PinInputField").Value = "1234567";
        Press(PanelName.LoginTwitterPanel, "BtnTwitter");

        // These servers do not know X: the player is told, stays who he is, and can try again.
        WaitUntil(() => isAnswered && !IsOpen(PanelName.LoginTwitterPanel), "the answer");
        Assert.False(module.IsBindingAccount);
        Assert.Contains("/api/User/BindTwitter", Net.Paths);

        module.BindAccount(LoginType.Twitter, null, null);
        WaitUntil(static () => IsOpen(PanelName.LoginTwitterPanel), "the question again");
        PressEvent(PanelName.LoginTwitterPanel, "EventOnBtnCloseClick");
        WaitUntil(() => !IsOpen(PanelName.LoginTwitterPanel) && !module.IsBindingAccount, "the way back");
        Assert.True(IsInHall);
    }

    [Fact]
    public void Whoever_has_been_at_the_communitys_page_gets_his_present_once()
    {
        EnterHall();
        long coins = Lobby.GetUserCoin();
        Kernel.LocalSave.SetInt($"{Kernel.Inst.Account!.Uid}_OpenDiscordTimes", 3);
        Kernel.Inst.UI!.OpenPanel(PanelName.LoginNewBindAccountPanel);
        WaitUntil(() => Lobby.GetUserCoin() > coins, "the present");
        WaitUntil(static () => Lobby.GetModule<LoginModule>()!.FetchCommunityBindRewardData is { CanReceived: false }, "its end");
    }

    /// <summary>X's three answers; it refuses a call that is not signed.</summary>
    private static HttpListener StartHouse()
    {
        (HttpListener house, string address) = WebStand.Open();
        ConfigManager.Inst.SetProperty(AppConst.XAddress, address);
        _ = Task.Run(async () =>
        {
            while (house.IsListening)
            {
                HttpListenerContext call = await house.GetContextAsync();
                string path = call.Request.Url!.AbsolutePath;
                string signed = call.Request.Headers["Authorization"] ?? "";
                bool isGood = signed.Contains("oauth_signature=", StringComparison.Ordinal)
                    && (path != "/oauth/access_token" || (signed.Contains("oauth_verifier=\"1234567\"", StringComparison.Ordinal) && signed.Contains("oauth_token=\"first\"", StringComparison.Ordinal)));
                call.Response.StatusCode = isGood ? 200 : 401;
                string answer = path == "/oauth/request_token" ? "oauth_token=first&oauth_token_secret=a" : path == "/oauth/access_token" ? "oauth_token=second&oauth_token_secret=b" : "{}";
                call.Response.Close(Encoding.ASCII.GetBytes(answer), willBlock: false);
            }
        });
        return house;
    }
}
