/*
 * Checks background music and guide voice by driving a real AudioManager through simulated time.
 * Play starts a path and lets time run with Hearing.Run; Place then reads how far that music has
 * come and whether it is paused. Tests compare such readings before and after a change, so their
 * numbers are sums of the seconds run since the piece last began.
 */
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Sound;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Services.Tests.Sound;

/// <summary>One piece of music at a time, and one voice that guides.</summary>
public class MusicTests : FreshWorld
{
    private const string Hall = "event:/BGM/home_bgm";
    private const string Race = "event:/BGM/pk_bgm";

    private readonly AudioManager.AudioManager _audio = new();

    [Fact]
    public void One_piece_plays_while_the_others_wait_where_they_were()
    {
        Play(Hall, 2);
        Play(Race, 1);
        // Starting Race pauses Hall at its 2 seconds. Resuming Hall then swaps the two: Hall goes
        // on to 2 + 1 = 3, and Race waits at 1.
        Assert.Equal((2, true), Place(Hall));
        _audio.ResumeBackGround(Hall);
        Hearing.Run(1);
        Assert.Equal((3, false), Place(Hall));
        Assert.Equal((1, true), Place(Race));

        // Playing a piece again begins it from zero, so Race stands at 0.5 and not at 1.5. Only a
        // resume keeps the old place.
        Play(Race, 0.5);
        Assert.Equal((0.5, false), Place(Race));
        Assert.Equal((3, true), Place(Hall));
        _audio.PauseBackGround(Race);
        Hearing.Run(1);
        Assert.Equal((0.5, true), Place(Race));

        _audio.StopAllBackGround(EStopMode.Immediate);
        Assert.False(_audio.GetBackGroundInstance(Hall, out _));
        Assert.False(_audio.IsPlayingBGM(Race));
        using LogLines log = new();
        // Once everything is stopped there is nothing to resume, which gives exactly one logged
        // error and no exception.
        _audio.ResumeBackGround(Race);
        Assert.Contains("恢复背景音乐：" + Race + " 失败 根本没有在播这个音乐", Assert.Single(log.Errors));
    }

    [Fact]
    public void Music_that_somebody_gave_back_starts_anew()
    {
        Play(Hall, 1);
        _audio.GetBackGroundInstance(Hall, out SoundEvent? lost);
        // The instance is stopped and released behind the manager's back. The manager has to
        // notice, and the resume starts a new one: 0.5 seconds played, not 1.5.
        lost!.Stop();
        lost.Release();
        Assert.False(_audio.IsPlayingBGM(Hall));
        _audio.ResumeBackGround(Hall);
        Hearing.Run(0.5);
        Assert.Equal((0.5, false), Place(Hall));
    }

    [Theory]
    [InlineData(EEventCallbackType.ALL, SoundNotices.Started, SoundNotices.Stopped)]
    [InlineData(EEventCallbackType.STOP, SoundNotices.Stopped)]
    [InlineData(EEventCallbackType.PLAY)]
    public void Callers_hear_of_their_music_what_they_asked_for(EEventCallbackType mask, params SoundNotices[] expected)
    {
        List<SoundNotices> told = [];
        _audio.PlayBackGround(Hall, (notice, _) => told.Add(notice), mask);
        Hearing.Run(0.1);
        _audio.StopBackGround(Hall, EStopMode.FadedOut);
        // A faded stop is told only when the fade is over, so Stopped is left out here and
        // expected after the long run below.
        Assert.Equal(expected.Where(static n => n != SoundNotices.Stopped), told);
        Hearing.Run(10);
        Assert.Equal(expected, told);
    }

    [Fact]
    public void A_guide_line_tells_its_start_and_end_unless_the_next_cuts_it_off()
    {
        List<string> told = [];
        Kernel.Event.AddListener(EventName.GUIDE_VOICE_STARTED, () => told.Add("start"));
        Kernel.Event.AddListener(EventName.GUIDE_VOICE_STOPED, () => told.Add("end"));
        SceneObject guide = new("Guide");
        _audio.PlayGuideVoice("event:/Vocals/EN/Guide/1", guide);
        Hearing.Run(0.1);
        // The second line comes 0.1 seconds into the first, whose end is therefore not told: two
        // starts, one end.
        _audio.PlayGuideVoice("event:/Vocals/EN/Guide/2", guide);
        Hearing.Run(30);
        Assert.Equal(["start", "start", "end"], told);

        _audio.PlayGuideVoice("event:/Vocals/EN/Guide/1", guide);
        Hearing.Run(0.1);
        // Stopping by hand is as silent as cutting off: only the new start is added to the list.
        _audio.StopGuideVoice();
        Hearing.Run(30);
        Assert.Equal(["start", "start", "end", "start"], told);
    }

    [Fact]
    public void Nothing_plays_on_after_the_game_is_shut()
    {
        Play(Hall, 1);
        _audio.GetBackGroundInstance(Hall, out SoundEvent? music);
        _audio.Shut(Kernel.Inst);
        Hearing.Run(0.1);
        Assert.False(music!.IsValid);
    }

    private void Play(string path, double seconds)
    {
        _audio.PlayBackGround(path, null, EEventCallbackType.ALL);
        Hearing.Run(seconds);
        Assert.True(_audio.IsPlayingBGM(path));
    }

    /// <summary>
    /// Rounds to tenths so that summed frame times compare exactly. A path without an instance
    /// gives (0, false), the same as music that has just begun.
    /// </summary>
    private (double Seconds, bool IsPaused) Place(string path) =>
        _audio.GetBackGroundInstance(path, out SoundEvent? music) ? (Math.Round(music!.SecondsPlayed, 1), music.Paused) : default;
}
