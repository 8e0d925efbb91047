/*
 * Checks which users the voice module mutes by distance, whom it takes to be talking, how volumes
 * reach the voice service, and how blocked users are filtered. Tests enter a room, run a few
 * frames so that the entry completes, then move cars or call the service's own callbacks and read
 * the outcome. Distances are looked at only about once a second, which Pass skips over.
 */
using System.Numerics;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Voice;
using Tovan.Voice.Rtc;

namespace Tovan.Vantorra.Services.Tests.Voice;

/// <summary>Who is heard, and who talks.</summary>
public class NearbyTests : VoiceWorld
{
    /// <summary>
    /// User 7 is the player. Sideways, 8 is 350 away and 9 is 399.9; the 1000 of height on 9 must
    /// not count.
    /// </summary>
    private readonly Dictionary<int, Vector3> _cars = new() { [7] = new(10, 50, 0), [8] = new(360, 0, 0), [9] = new(409.9f, 1000, 0) };

    [Theory]
    [InlineData(GameMode.Solo_Demo, true)]
    [InlineData(GameMode.FreeRoam, true)]
    [InlineData(GameMode.Team_Demo, false)]
    public void Strangers_far_away_are_silent_until_they_come_back(GameMode mode, bool isMuted)
    {
        Mode = mode;
        Around.On(nameof(IGameAround.GetAllPlayerPos), a =>
        {
            foreach ((int uid, Vector3 position) in _cars)
            {
                ((Dictionary<int, Vector3>)a[0]!).Add(uid, position);
            }

            return null;
        });
        Voice.EnterRoom("7", "7", true, null);
        Frames(5);
        Pass();
        Assert.False(Service.IsUserMuted("8") || Service.IsUserMuted("9") || Service.IsUserMuted("7"));

        _cars[8] = new(410, 0, 0);
        Frames(1);
        // One frame is too soon for the next look at distances, so 8 is still heard although it
        // has moved.
        Assert.False(Service.IsUserMuted("8"));
        Pass();
        // Now 8 is exactly 400 away, which is already too far, while 9 at 399.9 stays audible.
        // Muting also sets the volume to 0; in the team mode nothing changes.
        Assert.Equal((isMuted, isMuted ? 0 : 100), (Service.IsUserMuted("8"), Service.GetVolume("8")));
        Assert.False(Service.IsUserMuted("9"));

        _cars[8] = new(400, 0, 0);
        Pass();
        Assert.Equal((false, 100), (Service.IsUserMuted("8"), Service.GetVolume("8")));
    }

    [Fact]
    public void Loud_enough_is_talking()
    {
        RtcVoiceImplement service = (RtcVoiceImplement)Voice.voiceSDK!;
        Voice.EnterRoom("7", "702", false, null);
        Frames(5);
        service.OnRemoteUserEntered("8");
        // The empty name is the player. Talking needs more than 30, so 31 counts and 30 does not;
        // 9 is loud but has not yet been announced to the module.
        service.OnUserVolumes([new("", 31), new("8", 30), new("9", 90)], 3, 151);
        Assert.Equal([true, false, false], Talking());
        service.OnUserAudioAvailable("9", true);
        service.OnUserVolumes([new("", 0), new("8", 31), new("9", 90)], 3, 121);
        Assert.Equal([false, true, true], Talking());
        service.OnRemoteUserLeft("8", 0);
        // Leaving ends the talking at once, without a new volume report.
        Assert.Equal([false, false, true], Talking());
        Voice.ExitRoom(null);
        Frames(5);
        Assert.Equal([false, false, false], Talking());

        bool[] Talking() => [Voice.IsTalking("7"), Voice.IsTalking("8"), Voice.IsTalking("9")];
    }

    [Fact]
    public void The_voice_volume_counts_from_the_next_entry_on()
    {
        AudioManager.AudioManager audio = new();
        audio.OnRegister(Kernel.Inst);
        audio.SetVolume(EAudioPos.InGame, EAudioType.Voice, 0.4f, saveData: true);
        Voice.EnterRoom("7", "702", false, null);
        Frames(5);
        // The service counts in percent: 0.4 becomes 40 for both directions. Values set directly
        // are cut to 0 and 100, as the lines below show.
        Assert.Equal((40, 40), (Service.CaptureVolume, Service.PlaybackVolume));
        Voice.SetAudioPlayoutVolume(150);
        Voice.SetAudioCaptureVolume(-5);
        Assert.Equal((0, 100), (Service.CaptureVolume, Service.PlaybackVolume));
    }

    [Fact]
    public void Blocked_users_are_left_out()
    {
        VoiceChatUsersCollect users = new();
        users.RangeUsers.AddRange(["a", "b", "a", "c"]);
        users.AddBlackUser("b");
        users.AddBlackUser("b");
        List<string> valid = [];
        users.GetValidUsers(valid);
        Assert.Equal(["a", "c"], valid);
        // Blocking is not counted: after two blocks, one removal is enough.
        users.RemoveBlackUser("b");
        users.GetValidUsers(valid);
        // GetValidUsers adds to the list without clearing it, so the earlier a and c stay in
        // front. Within one call the repeated a appears once.
        Assert.Equal(["a", "c", "a", "b", "c"], valid);
    }

    private static void Pass()
    {
        Clock.SkipRealTime(1.01);
        Frames(1);
    }
}
