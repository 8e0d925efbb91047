/*
 * Steps the engine's frame loop by hand and checks what sounds report: state, notices, length and
 * parameters. Start creates a sound at the origin and starts it, while Listen makes a sound write
 * its notices into _told, which the tests compare in order. A change of state can show at once,
 * but its notice comes with a later frame, so the tests run a frame before they look for one.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Services.Tests.Sound;

/// <summary>Nobody hears these: what the game is told must not depend on a sound card.</summary>
public class SoundEventTests
{
    private const double Frame = 0.02;

    private readonly List<string> _told = [];

    /// <summary>
    /// The frame loop is static and outlives a test. xUnit makes a new instance for each case, so
    /// each one begins with a reset loop and an empty _told.
    /// </summary>
    public SoundEventTests() => FrameLoop.Reset();

    [Theory]
    [InlineData("event:/Ui/Game_Common_Parking", 0.3, 0.7)]
    [InlineData("event:/Vocals/EN/QuickPhrase/HelloEN", 1.4, 1.6)]
    [InlineData("event:/Nobody/Wrote/This", 0.02, 0.2)]      // the guide must not wait for ever
    public void A_single_sound_tells_its_start_and_its_end(string path, double least, double most)
    {
        SoundEvent sound = Listen(Sounds.Create(path));
        sound.Start();
        // Releasing a sound that has started does not cut it off. It stays valid until it has
        // ended, which is what the loop below waits for.
        sound.Release();
        Assert.Equal(SoundState.Starting, sound.State);
        Assert.Empty(_told);
        FrameLoop.RunFrame(Frame);
        Assert.Equal(["Started"], _told);
        Assert.Equal(SoundState.Playing, sound.State);
        // Begins at 1 for the frame already run. Frames times 0.02 is the length: 0.3 to 0.7
        // seconds means about 15 to 35 frames, and the unknown path must be over within about 10.
        int frames = 1;
        for (; sound.IsValid; frames++)
        {
            FrameLoop.RunFrame(Frame);
        }

        Assert.Equal(["Started", "Stopped"], _told);
        Assert.InRange(frames * Frame, least, most);
    }

    [Fact]
    public void A_spoken_line_without_a_recording_lasts_as_long_as_its_text()
    {
        LanguageSource texts = new();
        // The key ends in 7 while the path asked for below ends in 07, so the leading zero must
        // not matter.
        texts.Import("Key\tEnglish [en]\nNewbieGuide.Tip_7\tBrake before the cliff, or you will fly.");
        Localisation.AddSource(texts);
        Localisation.CurrentLanguage = "English";
        try
        {
            Assert.Equal(3.4, Sounds.Describe("event:/Vocals/EN/Guide/07").Seconds, 0.1);
            Assert.Equal(3, Sounds.Describe("event:/Vocals/EN/Guide/22").Seconds);
        }
        finally
        {
            // Text sources and the current language are static, so they are put back even when an
            // assertion fails; other tests would otherwise see them.
            Localisation.RemoveSource(texts);
            Localisation.CurrentLanguage = "";
        }
    }

    [Fact]
    public void Stopping_fades_or_cuts_and_a_fading_sound_can_come_back()
    {
        SoundEvent music = Listen(Start("event:/BGM/explore_bgm"));
        FrameLoop.RunFrame(Frame);
        music.Stop(fadeOut: true);
        FrameLoop.RunFrame(0.5);
        Assert.Equal(SoundState.Stopping, music.State);
        // Starting during the fade takes the stop back: the music still plays 5 seconds later.
        // This tells a second Started, with no Stopped in between.
        music.Start();
        FrameLoop.RunFrame(5);
        Assert.Equal(SoundState.Playing, music.State);
        // Without a fade the state changes inside the call, yet the notice waits for the next
        // frame.
        music.Stop();
        Assert.Equal(SoundState.Stopped, music.State);
        Assert.Equal(["Started", "Started"], _told);
        FrameLoop.RunFrame(Frame);
        Assert.Equal(["Started", "Started", "Stopped"], _told);
        music.Release();
        Assert.False(music.IsValid);
    }

    [Fact]
    public void Sounds_go_on_while_game_time_stands_and_rest_while_paused()
    {
        Clock.TimeScale = 0;
        SoundEvent win = Start("event:/BGM/win");
        FrameLoop.RunFrame(2);
        win.Paused = true;
        FrameLoop.RunFrame(20);
        // The 2 seconds before the pause count although game time stands still, and the 20 paused
        // ones do not. A paused sound still has the state Playing.
        Assert.Equal((SoundState.Playing, 2.0), (win.State, win.SecondsPlayed));
        win.Paused = false;
        FrameLoop.RunFrame(5);
        Assert.Equal(SoundState.Stopped, win.State);
    }

    [Fact]
    public void The_end_of_one_music_can_begin_the_next()
    {
        SoundEvent explore = Sounds.Create("event:/BGM/explore_bgm");
        SoundEvent win = Start("event:/BGM/win");
        // The callback starts another sound while the first is reporting its end, so the engine
        // must bear a start from inside a notice.
        win.SetCallback((_, _) => explore.Start(), SoundNotices.Stopped);
        FrameLoop.RunFrame(1);
        // A sound that was created but not yet started counts as Stopped.
        Assert.Equal(SoundState.Stopped, explore.State);
        FrameLoop.RunFrame(7);
        // Explore begins during the long frame, and one more frame takes it from Starting to
        // Playing.
        FrameLoop.RunFrame(Frame);
        Assert.Equal(SoundState.Playing, explore.State);
    }

    [Fact]
    public void An_emitter_plays_at_its_node_until_the_node_goes()
    {
        SceneObject car = new("car");
        AudioEmitter engine = car.AddComponent<AudioEmitter>();
        engine.Event = "event:/Car/Engine_Four";
        engine.Play();
        Assert.True(engine.IsPlaying);
        // An emitter's stop fades, so the state is Stopping and a new Play can bring the same
        // sound back.
        engine.Stop();
        Assert.Equal(SoundState.Stopping, engine.State);
        engine.Play();
        FrameLoop.RunFrame(Frame);
        Assert.Equal(SoundState.Playing, engine.State);
        EngineObject.DestroyNow(car);
        Assert.False(engine.IsPlaying);
    }

    [Fact]
    public void Parameters_are_found_by_name_and_kept_in_their_range()
    {
        SoundEvent engine = Sounds.Create("event:/Car/Engine_Eight");
        SoundParameter rpm = engine.Description.FindParameter("RPM");
        Assert.Equal(7500, rpm.Maximum);
        // A value beyond the range is accepted and cut to the limit: 9000 becomes 7500. NaN is
        // accepted too and reads back as -1.
        Assert.True(engine.SetParameter(rpm, 9000));
        Assert.Equal(7500, engine.GetParameter("RPM"));
        Assert.True(engine.SetParameter("Load", float.NaN));
        Assert.Equal(-1, engine.GetParameter("Load"));
        // An unknown name does not throw: the parameter found says that it does not exist, and
        // setting it returns false.
        Assert.False(engine.Description.FindParameter("Wings").Exists);
        Assert.False(engine.SetParameter("Wings", 1));
    }

    [Fact]
    public void A_broken_entry_is_told_with_its_line_and_spares_the_others()
    {
        using ContentFolder content = new(("sounds/mine.xml", """
            <sounds bus="Game">
              <sound event="event:/Bad"><once wave="trumpet" /></sound>
              <sound event="event:/Worse"><loop wave="wind" gain.Speed="0:0" /></sound>
              <sound event="event:/Good"><once wave="notes" notes="69" /></sound>
            </sounds>
            """));
        using LogLines log = new();
        Assert.True(Sounds.Describe("event:/Good").IsAudible);
        Assert.Equal(
            ["Sound 'event:/Bad' in mine.xml, line 2: there is no wave 'trumpet'.", "Sound 'event:/Worse' in mine.xml, line 3: it has no parameter 'Speed'."],
            log.Errors);
        Assert.False(Sounds.Describe("event:/Bad").IsAudible);
    }

    private static SoundEvent Start(string path)
    {
        SoundEvent sound = Sounds.Create(path);
        sound.Place(Vector3.Zero);
        sound.Start();
        return sound;
    }

    private SoundEvent Listen(SoundEvent sound)
    {
        // Gives no mask, unlike the callback that asks for Stopped alone. Notices are kept by
        // name, so tests can compare plain strings.
        sound.SetCallback((notice, _) => _told.Add(notice.ToString()));
        return sound;
    }
}
