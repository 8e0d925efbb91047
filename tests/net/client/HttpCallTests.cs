using System.Security.Cryptography;
using System.Text;
using Tovan.Engine;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Network.Tests;

public class HttpCallTests : FreshNetwork
{
    /// <summary>What servers answer, and what the caller and the player get to see.</summary>
    public static TheoryData<string?[], string, string> Answers => new()
    {
        { ["""{"code":200,"msg":"","data":{"Uid":7}}"""], """True {"Uid":7} 200 """, "" },
        { ["""{"code":200,"data":null}"""], "True  200 ", "" },
        { ["""{"code":500,"msg":"No coins","data":null}"""], "False  500 No coins", "No coins" },
        { [null, null, """{"code":200,"msg":""}"""], "True  200 ", "" },                                                                    // lost twice, then it comes
        { ["<html>"], "False  -200 The server's reply could not be read.", "LogicNetwork.NoReply" },
        { ["""{"msg":"no code"}"""], "False  -200 The server's reply could not be read.", "LogicNetwork.NoReply" },
    };

    [Theory]
    [MemberData(nameof(Answers))]
    public void A_call_ends_in_one_callback(string?[] answers, string expected, string expectedTip)
    {
        using HttpPeer peer = new(answers);
        ILogicNetwork network = StartNetwork(peer);
        string tips = "";
        Kernel.Event.AddListener(UIEventName.CommonTip, tip => tips += tip);

        List<string> ends = [];
        network.HttpRequestPostAsync("/api/Home/BuyCar", """{"CarId":5}""", (success, data, code, message) => ends.Add($"{success} {data} {code} {message}"), 3);
        Assert.Empty(ends);
        RunFrames(() => ends.Count > 0);

        Assert.Equal([expected], ends);
        Assert.Equal(expectedTip, tips);
        Assert.Equal(answers.Length, peer.Forms.Count);

        // A purchase that got lost is known by its fields, so they may not change.
        Assert.Single(peer.Forms.Distinct());
    }

    [Fact]
    public void A_call_gives_up_after_its_last_try_and_tells_no_secrets()
    {
        using HttpPeer peer = new(null, null, null, null, """{"code":200}""");
        ILogicNetwork network = StartNetwork(peer);
        List<string> log = [];
        void Note(LogLevel level, string text, string? stack) => log.Add(text);
        Log.Written += Note;

        int end = 0;
        network.SetShowNetUIState(true);
        Kernel.Event.AddListener(UIEventName.CommonTip, tip => Assert.Fail($"A tip although somebody else tells the player: {tip}"));
        network.HttpRequestPostAsync("/api/Home/BuyCar", "{}", (_, _, code, _) => end = code, 3);
        RunFrames(() => end != 0);
        Log.Written -= Note;

        Assert.Equal(-200, end);
        Assert.Equal(4, peer.Forms.Count);
        Assert.NotEmpty(log);
        Assert.DoesNotContain(log, static line => line.Contains(AppConfig.HttpSignSalt!) || line.Contains(AppConfig.HttpSignKey!) || line.Contains("sign="));
    }

    [Fact]
    public void That_nobody_answers_is_told_once_for_all_that_a_page_asks()
    {
        using HttpPeer peer = new([.. Enumerable.Repeat<string?>(null, 4)]);
        ILogicNetwork network = StartNetwork(peer);
        int tips = 0;
        int ends = 0;
        Kernel.Event.AddListener(UIEventName.CommonTip, _ => tips++);
        void Ask() => network.HttpRequestPostAsync("/api/Home/FetchNotice", "{}", (_, _, _, _) => ends++, 0);
        Ask();
        Ask();
        Ask();
        RunFrames(() => ends == 3);
        Assert.Equal(1, tips);

        double later = Clock.UnscaledTime + 4;
        RunFrames(() => Clock.UnscaledTime > later);
        Ask();
        RunFrames(() => ends == 4);
        Assert.Equal(2, tips);
    }

    [Fact]
    public void A_reply_to_a_game_that_has_begun_anew_is_nobodys()
    {
        using HttpPeer peer = new("""{"code":500,"msg":"No coins"}""", """{"code":200}""");
        List<string> news = [];
        StartNetwork(peer).HttpRequestPostAsync("/api/Home/BuyCar", "{}", (_, _, code, _) => news.Add($"{code}"), 0);
        Kernel.Inst.Close();

        ILogicNetwork network = StartNetwork(peer);
        Kernel.Event.AddListener(UIEventName.CommonTip, news.Add);
        RunFrames(() => peer.Forms.Count == 1);
        network.HttpRequestPostAsync("/api/Home/FetchNotice", "{}", (_, _, code, _) => news.Add($"{code}"), 0);
        RunFrames(() => news.Contains("200"));
        Assert.Equal(["200"], news);
    }

    [Fact]
    public void Servers_can_check_who_calls()
    {
        using HttpPeer peer = new("""{"code":200}""");
        HttpClient client = new() { SignKey = "key", ClientCode = "12" };
        client.SetTokenInfo("market", "package");
        client.SetDeviceInfo("device");
        client.Uid = 7;
        client.Sid = "s&1";
        client.Language = "en";
        GameTask<HttpReply> call = client.HttpWebRequestPostAsync(peer.Address, "/api/Home/FetchNotice", """{"Name":"Ä+ b"}""", 0);
        RunFrames(() => call.IsDone);

        var form = peer.LastForm;
        string First(string name) => form.GetValues(name)![0];
        string signed = $$"""uid=7&sid=s&1&lang=en&version=12&timestamp_ms={{First("timestamp_ms")}}&platform={{First("platform")}}&data={"Name":"Ä+ b"}&salt={{AppConfig.HttpSignSalt}}""";
        Assert.Equal(Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(signed))), First("sign"));

        // The second of each pair belongs to the token and keeps what held at the start.
        Assert.Equal(["7", "0"], form.GetValues("uid")!);
        string token = $"device_id=device&lang=ZH&market=market&millisecond={First("millisecond")}&nonce={First("nonce")}"
            + "&pkg_name=package&platform_type=2&sid=&uid=0&version_code=12&version_name=1.0";
        Assert.Equal(Convert.ToBase64String(HMACSHA1.HashData("key"u8, Encoding.UTF8.GetBytes(token))), First("quorl_access_token"));
    }

    [Fact]
    public void Other_servers_can_be_asked_and_given_things()
    {
        using HttpPeer peer = new("""{"code":200,"result":{"oss_bucket":{"domain":"pictures"}}}""", null, """{"code":200,"Name":"x"}""", "", null);
        HttpClient client = new();
        async GameTask<string> Visit()
        {
            OSSResponse leave = Json.Read<OSSResponse>(await client.HttpWebRequestGet(peer.Address + ServerConfig.RequestOssUrl))!;
            Dictionary<string, string>? found = await client.HttpWebRequestGetAsync(peer.Address, "/find", new Dictionary<string, string> { ["name"] = "a&b=c" }, 1);
            bool isStored = await client.HttpWebRequestPut(peer.Address + "/picture", [1, 2]);
            return $"{leave.result!.oss_bucket.domain} {found!["Name"]} {isStored}";
        }

        GameTask<string> visit = Visit();
        RunFrames(() => visit.IsDone);
        Assert.Equal("pictures x True", visit.GetAwaiter().GetResult());
        Assert.Equal([$"GET {ServerConfig.RequestOssUrl}", "GET /find?name=a%26b%3Dc", "GET /find?name=a%26b%3Dc", "PUT /picture"], peer.Targets);

        GameTask<string> failed = client.HttpWebRequestPostJson(peer.Address, "{}");
        RunFrames(() => failed.IsDone);
        Assert.Throws<IOException>(() => failed.GetAwaiter().GetResult());
    }

    [Theory]
    [InlineData("A", "A", false)]
    [InlineData("nowhere", "", true)]        // an unknown region leads to no server but our own
    public void The_region_names_the_servers(string region, string current, bool isFault)
    {
        ConfigManager.Inst.SetProperty(AppConst.RegionCode, region);
        int faults = 0;
        void Note(LogLevel level, string text, string? stack) => faults += level == LogLevel.Error ? 1 : 0;
        Log.Written += Note;
        ServerConfig.Init();
        Log.Written -= Note;

        Assert.Equal(current, ServerConfig.GetCurrentRegion());
        Assert.Equal("http://127.0.0.1:25001", ServerConfig.HttpServer);
        Assert.Equal(("127.0.0.1", 20300), (ServerConfig.GameServer.host, ServerConfig.GameServer.port));
        Assert.Equal(isFault, faults > 0);

        // Players may move on from there.
        ServerConfig.SetRegion("elsewhere");
        Assert.Equal(current, ServerConfig.GetCurrentRegion());
        ServerConfig.SetRegion(ServerLocation.Arab);
        Assert.Equal("A", ServerConfig.GetCurrentRegion());
    }

    private static ILogicNetwork StartNetwork(HttpPeer peer)
    {
        ServerConfig.HttpServer = peer.Address;
        Kernel.Inst.RegisterModule(new LogicNetwork());
        GameTask run = Kernel.Inst.RunAsync();
        RunFrames(() => run.IsDone);
        return Kernel.Inst.GetModule<ILogicNetwork>()!;
    }

    private static void RunFrames(Func<bool> until)
    {
        Assert.True(FrameLoop.RunUntil(until));
    }
}
