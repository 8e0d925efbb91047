/*
 * Follows a player into and out of voice rooms: switching, refusal, shutdown in mid-entry, time
 * tracking, room numbers and signing in. Enter asks for a room and writes the answer to _answers,
 * together with whether the player counted as inside at that moment. Requests are carried out over
 * several frames, so tests run Frames before reading Service, and they script the lobby's replies
 * through Around to choose the moment or the outcome.
 */
using System.Net;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Voice;

namespace Tovan.Vantorra.Services.Tests.Voice;

/// <summary>Players get into the room where their friends are, one step after the other.</summary>
public class RoomTests : VoiceWorld
{
    private readonly List<string> _answers = [];

    [Fact]
    public void A_new_room_is_entered_after_the_old_one_is_left()
    {
        Enter("702");
        // Asking again for the room that is being entered gives no second answer: 702 appears only
        // once in the list below.
        Enter("702");
        Frames(5);
        Assert.Equal(702u, Service.Current!.RoomId);

        Clock.SkipRealTime(3.5);
        Enter("1501");
        Enter("1502");
        Frames(10);
        // The answer comes before IsInRoom turns true, hence outside even on success. Both later
        // requests are carried out in turn, and the last one decides the room.
        Assert.Equal(["702 True outside", "1501 True outside", "1502 True outside"], _answers);
        Assert.Equal(1502u, Service.Current!.RoomId);
        // The 3.5 seconds are reported as 3 whole ones. Room 1501 is left again without time
        // passing and adds no record.
        Assert.Equal(["VoiceDuration local 1099 702 3"], Tracked);

        Voice.ExitRoom(isOut => _answers.Add($"out {isOut}"));
        Voice.ExitRoom(isOut => _answers.Add($"out {isOut}"));
        Frames(5);
        // Only the first request has a room to leave; the second is answered with False and not
        // dropped.
        Assert.Equal(["out True", "out False"], _answers[3..]);
        Assert.False(Voice.IsInRoom());
        Assert.Null(Service.Current);
    }

    /// <summary>
    /// Room numbers must fit an unsigned 32-bit integer: 4294967296 is one above its largest value,
    /// and -3 is below zero.
    /// </summary>
    [Theory]
    [InlineData("702", false)]           // the lobby does not sign the player in
    [InlineData("4294967296", true)]     // more than the service can count
    [InlineData("-3", true)]
    public void A_refused_entry_leaves_the_microphone_off_and_the_way_free(string room, bool isSigned)
    {
        // Asked for before there is a room. The wish has to outlast the refusal, because the later
        // entry must start capturing without being asked again.
        Voice.CaptureAudio(true);
        if (!isSigned)
        {
            // Argument 2 is the lobby's callback for failure; argument 1, used further down,
            // receives the signature.
            Around.On(nameof(IGameAround.ReqGetTencentUserSig), static a => { ((Action)a[2]!)(); return null; });
        }

        Enter(room);
        Frames(5);
        Assert.Equal([room + " False outside"], _answers);
        Assert.False(Voice.IsInRoom() || Service.IsCapturing);

        Around.On(nameof(IGameAround.ReqGetTencentUserSig), static a => { ((Action<string>)a[1]!)("signed"); return null; });
        Enter("702");
        Frames(5);
        Assert.True(Voice.IsInRoom() && Service.IsCapturing);
    }

    [Fact]
    public void Who_leaves_while_entering_is_out_with_the_microphone_off()
    {
        Voice.CaptureAudio(true);
        Enter("702");
        // Comes before a single frame has run. The entry is still answered with True, and the exit
        // follows it, so the microphone must not stay on.
        Voice.ExitRoom(null);
        Frames(10);
        Assert.Equal(["702 True outside"], _answers);
        Assert.False(Voice.IsInRoom() || Service.IsCapturing);
    }

    [Theory]
    [InlineData(0)]     // while the lobby signs the player in
    [InlineData(1)]     // while the service lets the player in
    [InlineData(5)]
    public void Nobody_hears_a_player_whose_game_is_shut(int frames)
    {
        Action<string>? sign = null;
        // Keeps the lobby's callback instead of answering, so the test decides when the signature
        // arrives. Enter has to ask for it at once, since sign is called before any frame runs.
        Around.On(nameof(IGameAround.ReqGetTencentUserSig), a => { sign = (Action<string>)a[1]!; return null; });
        Voice.CaptureAudio(true);
        Enter("702");
        if (frames > 0)
        {
            sign!("signed");
            // With 1, no frame follows the signature and the entry is still under way; with 5,
            // four frames have passed.
            Frames(frames - 1);
        }

        Kernel.Inst.Close();
        if (frames == 0)
        {
            // The signature arrives after the shutdown and must not lead into a room any more.
            sign!("signed");
        }

        Frames(10);
        Assert.Null(Service.Current);
        Assert.False(Service.IsCapturing);
    }

    [Fact]
    public void Time_in_a_room_is_counted_until_the_player_looks_elsewhere()
    {
        Kernel.Event.Invoke(CoreEvent.ApplicationFocusChanged, false);
        Enter("702");
        Frames(5);
        // No time has passed since the entry, so nothing is tracked, just as for the focus lost
        // before it.
        Kernel.Event.Invoke(CoreEvent.ApplicationFocusChanged, false);
        Assert.Empty(Tracked);
        Clock.SkipRealTime(5.1);
        Kernel.Event.Invoke(CoreEvent.ApplicationFocusChanged, false);
        Clock.SkipRealTime(2.1);
        Voice.ExitRoom(null);
        Frames(5);
        // Losing focus reports 5.1 seconds as 5 and starts the count anew, so leaving adds 2 and
        // not 7.
        Assert.Equal(["VoiceDuration local 1099 702 5", "VoiceDuration local 1099 702 2"], Tracked);
    }

    /// <summary>
    /// In team modes the team is appended with at least two digits: room 7 and team 2 give 702, and
    /// team 123 gives 7123. An empty or missing team becomes 00. The other modes use the room
    /// number alone.
    /// </summary>
    [Theory]
    [InlineData(GameMode.Team_Demo, "2", "702")]
    [InlineData(GameMode.Team_Demo, "12", "712")]
    [InlineData(GameMode.Team_Demo, "123", "7123")]
    [InlineData(GameMode.Team_Demo, "", "700")]
    [InlineData(GameMode.RankTeam2v2Game, null, "700")]
    [InlineData(GameMode.RankTeam1v1Game, "2", "7")]
    [InlineData(GameMode.FreeRoam, "2", "7")]
    public void Teams_have_rooms_of_their_own(GameMode mode, string? team, string room)
    {
        Mode = mode;
        Assert.Equal(room, Voice.CombineRoomIdAndTeamId(7, 0, team));
    }

    /// <summary>
    /// The code may be a number or a text but must be 200, and result must be an object holding the
    /// signature. Other replies, even ones that are not JSON, refuse the entry and leave no current
    /// room.
    /// </summary>
    [Theory]
    [InlineData("""{"code": 200, "result": {"user_sig": "S"}}""", "S")]
    [InlineData("""{"code": "200", "result": {"user_sig": "S"}}""", "S")]
    [InlineData("""{"code": 500, "result": {"user_sig": "S"}}""", null)]
    [InlineData("""{"code": 200}""", null)]
    [InlineData("""{"code": 200, "result": 3}""", null)]
    [InlineData("[200]", null)]
    [InlineData("Bad gateway", null)]
    public void A_debug_build_can_have_its_users_signed_in_elsewhere(string reply, string? signature)
    {
        (HttpListener service, string address) = WebStand.Open();
        Task<string> asked = AnswerOnce(service, reply);
        ConfigManager.Inst.App = new PropertiesConfig($"application.debug = true\nvoice.signatureurl = {address}/sign");
        try
        {
            using LogLines log = new();
            Enter("702");
            // The reply travels over a real connection, so a fixed number of frames would not do;
            // the loop runs until an answer is there.
            Assert.True(FrameLoop.RunUntil(() => _answers.Count > 0));
            Assert.Equal("uid=7&rid=702&game_type=40", asked.Result);
            Assert.Equal(signature, Service.Current?.Signature);
            // The reply holds the signature, so it must not reach the log, whether the entry
            // succeeds or fails.
            Assert.DoesNotContain(log.All, static line => line.Contains("user_sig"));
        }
        finally
        {
            // The configuration is shared, so it is cleared even after a failed assertion.
            ConfigManager.Inst.App = null;
            service.Close();
        }
    }

    /// <summary>
    /// Uses a published HMAC-SHA1 test case from RFC 2202. The text comes first and the key second,
    /// and the result is Base64 of the raw 20 bytes, not hex.
    /// </summary>
    [Fact]
    public void Texts_are_signed_as_everywhere() => Assert.Equal(
        Convert.ToBase64String(Convert.FromHexString("effcdf6ae5eb2fa2d27416d5f184df9c259a7c79")),
        VoiceManager.EnterTask.HMACSHA1Encrypt("what do ya want for nothing?", "Jefe"));

    /// <summary>
    /// Serves a single request. ConfigureAwait(false) lets it go on in the background while the
    /// test thread runs frames. The body is read before the response is closed, and is handed back
    /// for the test to check.
    /// </summary>
    private static async Task<string> AnswerOnce(HttpListener service, string reply)
    {
        HttpListenerContext call = await service.GetContextAsync().ConfigureAwait(false);
        using StreamReader body = new(call.Request.InputStream);
        string asked = await body.ReadToEndAsync().ConfigureAwait(false);
        call.Response.Close(System.Text.Encoding.UTF8.GetBytes(reply), willBlock: false);
        return asked;
    }

    private void Enter(string room) =>
        Voice.EnterRoom("7", room, false, isIn => _answers.Add($"{room} {isIn} {(Voice.IsInRoom() ? "inside" : "outside")}"));
}
