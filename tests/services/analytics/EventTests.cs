using System.Text.Json.Nodes;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Services.Tests.Events;

/// <summary>What leaves the game as events, read back from where the services' stand-ins write it.</summary>
public sealed class EventTests : FreshWorld
{
    private static readonly string s_file = Path.Combine(DataFolder.Path, "analytics.log");

    private readonly ISdk _sdk;

    public EventTests()
    {
        File.Delete(s_file);
        ConfigManager.Inst.Init();
        SdkEntryMgr.Inst.Init();
        ModuleSdk module = new();
        Kernel.Inst.RegisterModule(module);
        Kernel.Inst.RunAsync().Forget();
        FrameLoop.RunUntil(static () => Kernel.Inst.IsRunning && AppMetricsEntry.IsOK && SocialApp.IsInitialized);
        _sdk = module;
    }

    public override void Dispose()
    {
        base.Dispose();
        ConfigManager.Inst.App = null;
        Clock.TimeScale = 1;
    }

    [Fact]
    public void A_new_account_reaches_every_service_under_its_number()
    {
        _sdk.SetUid(-7);
        _sdk.TrackRegister("Guest");
        _sdk.TrackLogin();
        _sdk.TrackEvent("AppClick", new() { ["btn_name"] = "go" });
        Assert.Equal("-7", Attribution.CustomerId);
        Assert.Equal(
            ["attribution af_register", "metrics sign_up", "social fb_mobile_complete_registration", "attribution af_login", "metrics login", "track AppClick"],
            Written().TakeLast(6).Select(static e => $"{e["kind"]} {e["name"]}"));
        Assert.Equal(("-7", "go"), ((string?)Written()[^1]["account"], (string?)Last()["btn_name"]));
    }

    [Fact]
    public void Neither_typed_text_nor_a_key_is_ever_written()
    {
        using LogLines log = new();
        Dictionary<string, object?> message = new() { ["scene"] = "world", ["content"] = "meet me at 5" };
        _sdk.TrackEvent("SendMsgPublic", message);
        ThinkingDataImp.Track("SendMsgPublic", message);
        SdkEntryMgr.Inst.TrackEvent("SendMsgPublic", message);
        SdkEntryMgr.Inst.TrackLoadDurationEnd();
        Assert.Equal("world", (string?)Written()[^2]["properties"]!["scene"]);
        string all = File.ReadAllText(s_file) + string.Concat(log.All);
        Assert.DoesNotContain("meet me", all);
        foreach (string key in (string[])["analytics.appid.debug", "analytics.appid.release", "attribution.devkey", "http.signkey", "http.signsalt"])
        {
            Assert.DoesNotContain(ConfigManager.Inst.GetString(key)!, all);
        }
    }

    [Fact]
    public void Screens_report_clicks_and_steps_in_the_agreed_form()
    {
        ThinkingDataImp.TrackAppViewScreen("游戏首页", "");
        Assert.Equal("""{"game_type":1099,"screen_name":"游戏首页"}""", Own());
        ThinkingDataImp.ModeTypeTrackAppClick("hud", "mute", 0);
        Assert.Equal("""{"game_type":1099,"screen_name":"hud","btn_name":"mute","mode_type":4}""", Own());
        ThinkingDataImp.TrackLoginProgress("start", "X", true, "");
        Assert.Equal("""{"step":"start","sns_type":"X","is_success":"1","reason":""}""", Own());
        ThinkingDataImp.TrackGameAction("favourite", 3, 2, "garage");
        Assert.Equal("""{"action":"favourite","game_type":1099,"car_level":2,"car_id":3,"source":"garage"}""", Own());
        Assert.Equal(("", "$a", "b"), (ThinkingDataImp.GetPropertyName(null), ThinkingDataImp.GetPropertyName("$$a"), ThinkingDataImp.GetPropertyName("b")));
    }

    [Fact]
    public void Once_a_minute_of_play_the_device_reports_how_it_runs()
    {
        Kernel.LocalSave.SetInt(SettingsKey.Graphics, 3);
        Kernel.Event.Invoke(EventName.PING_TIME_UPDATE, 100);
        Kernel.Event.Invoke(UIEventName.PingTimeUpdate, 101);
        int before = Written().Length;
        Clock.TimeScale = 0.5f;
        Play(61, 10);
        Assert.Equal(before, Written().Length);
        Clock.TimeScale = 1;
        Play(60.5, 29.5);
        Assert.Equal("""{"game_type":1099,"delay_time":100,"fps_num":29,"graphics":3}""", Own());
        Play(61, 10);
        Assert.Equal((0, 10), ((int)Last()["delay_time"]!, (int)Last()["fps_num"]!));

        int reported = Written().Length;
        Kernel.Inst.Close();
        Play(61, 10);
        Assert.Equal(reported, Written().Length);
        Preferences.DeleteKey(SettingsKey.Graphics);

        static void Play(double seconds, double frameRate)
        {
            for (int i = 0; i < seconds * frameRate; i++)
            {
                Kernel.TimeMachine.OnUpdate((float)(1 / frameRate));
            }
        }
    }

    [Fact]
    public void The_start_is_reported_with_what_became_known_on_the_way()
    {
        Clock.SetUtc(1_000_000);
        SdkEntryMgr entry = SdkEntryMgr.Inst;
        entry.TrackLoadDurationStart();
        entry.TrackLoadDurationUpdatePackageVersion("1.2");
        entry.TrackLoadDurationUpdateDownloadSpeed(5000);
        entry.TrackLoadDurationUpdateType(1);
        entry.TrackLoadDurationUpdateResult(1);
        Clock.SkipRealTime(12.9);
        entry.TrackLoadDurationEnd();
        Assert.Equal("""{"game_type":1099,"type":1,"result":1,"event_duration":12,"package_version":"1.2","download_speed":5000}""", Own());
        entry.TrackLoadDetailNewPackageVersion("1.3");
        Assert.Equal("""{"game_type":1099,"step":"获取最新资源版本号成功","event_duration":0,"result":1,"new_package_version":"1.3"}""", Own());
    }

    [Fact]
    public void Whoever_waits_for_conversion_data_is_told_once()
    {
        AttributionEntry entry = new();
        List<string> told = [];
        entry.onConversionDataSuccessEvent += () => told.Add("early");
        entry.onConversionDataSuccess("{\"af_status\":\"Organic\"}");
        entry.onConversionDataSuccessEvent += () => told.Add("late");
        entry.onConversionDataSuccess("{}");
        Assert.Equal(["early", "late"], told);
    }

    private static JsonNode[] Written() => File.Exists(s_file) ? [.. File.ReadLines(s_file).Select(static line => JsonNode.Parse(line)!)] : [];

    private static JsonObject Last() => Written()[^1]["properties"]!.AsObject();

    /// <summary>The last event's properties without those that go with every event.</summary>
    private static string Own()
    {
        JsonObject properties = Last();
        properties.Remove("#device_id");
        return properties.ToJsonString(Json.Compact);
    }
}
