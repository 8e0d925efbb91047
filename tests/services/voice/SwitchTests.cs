/*
 * Checks how the voice module keeps its microphone and speaker switches. Each test puts the module
 * into a situation with SetStateKeyString, turns or reads the switches, and runs frames so that a
 * pending permission request can be answered. The outcome is then read in up to four places: the
 * module itself, the stored preferences, the room service and the events gathered in Told. The
 * situation has to be set first, because it decides under which preference key a switch is read
 * and kept.
 */
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Services.Tests.Voice;

/// <summary>Microphone and speaker stay as the player left them, for each kind of match apart.</summary>
public class SwitchTests : VoiceWorld
{
    /// <summary>
    /// These numbers go into SetStateKeyString as the state. Waiting leads to the "Wait" key in
    /// both modes tried here, while for Gaming the mode decides between "OtherMode", "FreeRoam" and
    /// "TeamMode".
    /// </summary>
    private const int Waiting = 1;
    private const int Gaming = 2;

    [Theory]
    [InlineData(Waiting, GameMode.Team_Demo, true, "Wait", true, true)]
    [InlineData(Waiting, GameMode.FreeRoam, false, "Wait", true, false)]       // alone: nobody to talk to yet
    [InlineData(Gaming, GameMode.Solo_Desert, true, "OtherMode", false, false)]
    [InlineData(Gaming, GameMode.RankTeam1v1Game, false, "OtherMode", false, false)]
    [InlineData(Gaming, GameMode.FreeRoam, true, "FreeRoam", false, false)]
    [InlineData(Gaming, GameMode.RankTeam4v4Game, false, "TeamMode", true, true)]
    public void Each_situation_starts_with_its_own_switches(int state, GameMode mode, bool isInTeam, string keys, bool isOn, bool asks)
    {
        // Taken away first, so that finding it granted after the frames proves that the module
        // asked for it.
        MicrophonePermission.IsGranted = false;
        Voice.SetStateKeyString(state, (int)mode, isInTeam);
        // The fallback of -1 tells a missing key from a stored 0, so the switches must have been
        // written on entry, before any frame has run.
        Assert.Equal(isOn ? 1 : 0, Preferences.GetInt("SettingVoiceCapterKey_" + keys, -1));
        Assert.Equal(0, Preferences.GetInt("SettingVoiceMuteKey_" + keys, -1));
        Frames(3);
        Assert.Equal(asks, MicrophonePermission.IsGranted);
        Assert.Equal(asks ? ["VoiceCaptureAudioUpdate True"] : [], Told);
    }

    [Fact]
    public void Switches_are_kept_for_the_next_match_of_the_kind()
    {
        Voice.SetStateKeyString(Gaming, (int)GameMode.Team_Demo, true);
        Voice.CaptureAudio(false);
        Voice.MuteAudio(true);
        // FreeRoam has a key of its own, so the muted speaker of the team match does not come
        // along.
        Voice.SetStateKeyString(Gaming, (int)GameMode.FreeRoam, true);
        Assert.Equal((false, false), (Voice.IsCapterAudio(), Voice.IsMuteAudio()));
        Voice.CaptureAudio(true);

        // Another mode than Team_Demo, yet both are team matches and share one pair of switches.
        Voice.SetStateKeyString(Gaming, (int)GameMode.Team_Desert, true);
        Assert.Equal((false, true), (Voice.IsCapterAudio(), Voice.IsMuteAudio()));
        // The kept switches reach the service when the room is entered; the frames let the entry
        // finish.
        Voice.EnterRoom("7", "702", false, null);
        Frames(5);
        Assert.Equal((false, true), (Service.IsCapturing, Service.IsMuted));
        Told.Clear();

        // Who wants to talk wants to hear the answer.
        Voice.CaptureAudio(true);
        Assert.Equal((true, false), (Service.IsCapturing, Service.IsMuted));
        // Sorted, so the test does not depend on which of the two events is sent first.
        Assert.Equal(["VoiceCaptureAudioUpdate True", "VoiceMuteAudioUpdate False"], Told.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_refused_microphone_is_asked_for_once_and_then_by_the_lobby()
    {
        int shown = 0;
        Around.On(nameof(IGameAround.CaptureAudioPermissionConfirm), _ => ++shown);
        // Refused now and also when asked, so no frame below can turn the permission to yes.
        MicrophonePermission.IsGranted = MicrophonePermission.IsGrantedWhenAsked = false;
        Voice.CaptureAudio(true);
        Frames(3);
        Assert.Equal(0, shown);
        // The first call uses up the system's question and shows nothing. The second finds it
        // already refused and goes to CaptureAudioPermissionConfirm instead, hence 0 and then 1.
        Voice.CaptureAudio(true);
        Frames(3);
        Assert.Equal(1, shown);
        Assert.Empty(Told);
        Assert.False(Voice.IsCapterAudio());

        MicrophonePermission.IsGranted = true;
        Voice.CaptureAudio(true);
        Assert.True(Voice.IsCapterAudio());
        // The note of the refusal is back at a stored 0; -1 would mean that it was never written.
        Assert.Equal(0, Preferences.GetInt("CaptureAudioOnPermissionDenied", -1));
    }

    [Fact]
    public void A_late_yes_counts_for_the_team_and_not_among_strangers()
    {
        MicrophonePermission.IsGranted = false;
        Voice.SetStateKeyString(Waiting, (int)GameMode.Team_Demo, isInTeam: true);
        // No frame runs between the two situations, so the yes to the waiting room's question
        // arrives when FreeRoam already holds, and its microphone starts switched off.
        Voice.SetStateKeyString(Gaming, (int)GameMode.FreeRoam, isInTeam: true);
        Frames(3);
        Assert.True(MicrophonePermission.IsGranted);
        Assert.False(Voice.IsCapterAudio());
        Assert.Empty(Told);
    }

    [Fact]
    public void A_microphone_allowed_after_the_entry_is_heard()
    {
        MicrophonePermission.IsGranted = false;
        Voice.SetStateKeyString(Waiting, (int)GameMode.Team_Demo, isInTeam: true);
        // Set once more, so that the room is entered without permission whatever the request above
        // has done by then. Capturing can then only start with the yes that comes during the
        // frames.
        MicrophonePermission.IsGranted = false;
        Voice.EnterRoom("7", "702", false, null);
        Frames(5);
        Assert.True(Service.IsCapturing);
    }
}
