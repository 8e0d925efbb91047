/*
 * Checks volumes twice over: as numbers on the sound buses, and as the loudness of what Hearing
 * records. Restart closes the kernel and puts a new AudioManager in place, so saved settings are
 * read again and no sound carries over from one recording to the next. For the last test, Record
 * captures each sound alone, Moments splits it into frequency bands over time, and Margin compares
 * one sound with the sum of the others.
 */
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Services.Tests.Sound;

/// <summary>What the player sets is what the player hears.</summary>
public class VolumeTests : FreshWorld
{
    private const string Music = "event:/BGM/explore_bgm";
    private const string Click = "event:/Ui/System_Click_Common";
    private const string Engine = "event:/Car/Engine_Four";
    private const string Effect = "event:/Car/Hit_Metal";

    private AudioManager.AudioManager _audio = new();

    public VolumeTests()
    {
        // Preferences outlive the manager, so they are emptied before Restart; the new manager
        // then finds nothing saved.
        Preferences.DeleteAll();
        Restart();
    }

    [Fact]
    public void Volumes_count_at_once_and_after_a_restart()
    {
        // These are the defaults, in the order of SoundBus.All. They apply without being written
        // to the preferences, as the next line checks.
        Assert.Equal([0.75f, 0.5f, 1, 1, 1, 1, 1], Buses());
        Assert.False(Preferences.HasKey("InGameMainVolume"));

        _audio.SetVolume(EAudioPos.OutsideGame, EAudioType.Bk, 0.2f, saveData: true);
        _audio.SetVolume(EAudioPos.InGame, EAudioType.SFX, 0.4f, saveData: true);
        _audio.SetVolume(EAudioPos.MainVolume, EAudioType.Bk, 0.3f, saveData: true);
        _audio.SetVolume(EAudioPos.VoiceVolume, EAudioType.Voice, 0.9f, saveData: true);
        // Main volume sets the first bus, music the second, and effects the five others. The voice
        // volume of 0.9 shows on no bus.
        float[] chosen = [0.3f, 0.2f, 0.4f, 0.4f, 0.4f, 0.4f, 0.4f];
        Assert.Equal(chosen, Buses());

        // Not saved, so the restart forgets the 1 and brings back 0.2.
        _audio.SetVolume(EAudioPos.InGame, EAudioType.Bk, 1, saveData: false);
        Restart();
        Assert.Equal(chosen, Buses());
        Assert.Equal(0.9f, _audio.GetVolume(EAudioPos.InGame, EAudioType.Voice));

        static float[] Buses() => [.. SoundBus.All.ToArray().Select(static bus => bus.Volume)];
    }

    [Theory]
    [InlineData(EAudioPos.InGame, EAudioType.Bk, Music)]
    [InlineData(EAudioPos.InGame, EAudioType.SFX, Click, Engine, Effect)]
    [InlineData(EAudioPos.MainVolume, EAudioType.Bk, Music, Click, Engine, Effect)]
    public void A_volume_at_zero_silences_its_sounds_only(EAudioPos pos, EAudioType type, params string[] silenced)
    {
        foreach (string path in (ReadOnlySpan<string>)[Music, Click, Engine, Effect])
        {
            Restart();
            _audio.SetVolume(pos, type, 0, saveData: false);
            // Lets 0.2 seconds pass first, so the measured half second begins after the volume
            // change and not together with it.
            Hearing.Of(0.2, static () => { });
            double level = Hearing.Decibels(Hearing.Of(0.5, () => Start(path)));
            // Compares two truths, so it fails both when a listed sound is heard and when an
            // unlisted one is silent. Below -100 dB counts as silence.
            Assert.True(level < -100 == silenced.Contains(path), $"{path}: {level:F0} dB");
        }
    }

    /// <summary>A sound stands out when it is louder than the three others together in some third of an octave.</summary>
    [Fact]
    public void Music_clicks_engine_and_effects_can_be_heard_apart()
    {
        string[] all = [Music, Click, Engine, Effect];
        double[][][] moments = [.. all.Select(path => Moments(Record(path)))];
        // Click and effect are judged by their first moment only, where they must stand 6 dB above
        // the rest. Music and engine go on, so they need 3 dB in more than half of their moments.
        Assert.True(Margin(1, at: 0) > 6);
        Assert.True(Margin(3, at: 0) > 6);
        foreach (int lasting in (ReadOnlySpan<int>)[0, 2])
        {
            int clear = Enumerable.Range(0, moments[lasting].Length).Count(at => Margin(lasting, at) > 3);
            Assert.True(clear > moments[lasting].Length / 2, $"{all[lasting]} stands out at {clear} of {moments[lasting].Length} moments");
        }

        // Takes the best band at that moment. Four times the power of the three others together
        // gives 10 * log10(4), about 6.02 dB, which just passes the limit of 6.
        double Margin(int sound, int at) => Enumerable.Range(0, moments[sound][at].Length).Max(band =>
            10 * Math.Log10(moments[sound][at][band] / moments.Where((_, other) => other != sound).Sum(other => other[at][band])));
    }

    /// <summary>Power in each third of an octave from 50 Hz on, moment by moment.</summary>
    private static double[][] Moments(float[] heard)
    {
        const int Size = 4096;
        // Whole blocks of 4096 samples only; a shorter rest at the end is dropped.
        return [.. Enumerable.Range(0, heard.Length / Size).Select(at => Bands(Spectrum.Power(heard.AsSpan(at * Size, Size), Size)))];

        static double[] Bands(double[] power)
        {
            double[] bands = new double[24];
            // A tiny floor keeps empty bands from causing a division by zero or the logarithm of
            // zero in Margin.
            Array.Fill(bands, 1e-12);
            for (int bin = 5; bin < power.Length; bin++)
            {
                // Three bands to the octave above 50 Hz: 100 Hz gives 3 * log2(2) = 3, and 800 Hz
                // gives 12. The 24 bands end at 12800 Hz, and higher bins are left out.
                int band = (int)(3 * Math.Log2((double)bin * SoundRecording.Rate / Size / 50));
                if (band < bands.Length)
                {
                    bands[band] += power[bin];
                }
            }

            return bands;
        }
    }

    private float[] Record(params string[] paths)
    {
        Restart();
        if (paths.Contains(Music))
        {
            Start(Music);
        }

        // The tune needs a few bars before all its voices play.
        Hearing.Run(20);
        // The other sounds start inside the recorded stretch, so their first moment lies at index
        // 0, where Margin looks for clicks and effects.
        return Hearing.Of(2, () => Array.ForEach([.. paths.Where(static path => path != Music)], Start));
    }

    private void Start(string path)
    {
        if (path == Music)
        {
            _audio.PlayBackGround(path, null, EEventCallbackType.ALL);
        }
        else if (path == Engine)
        {
            // The engine is started by hand because its speed and load have to be set before it
            // sounds.
            SoundEvent engine = Sounds.Create(path);
            engine.Place(new(0, 0, 5));
            engine.SetParameter("RPM", 3000);
            engine.SetParameter("Load", 0.6f);
            engine.Start();
        }
        else
        {
            _audio.PlayEffect(path, new System.Numerics.Vector3(0, 0, 5));
        }
    }

    private void Restart()
    {
        // The order matters: the old modules are closed before the loop is reset, and the new
        // manager is registered before it runs. Nothing awaits RunAsync, so one frame gives it a
        // turn.
        Kernel.Inst.Close();
        FrameLoop.Reset();
        _audio = new();
        Kernel.Inst.RegisterModule(_audio).RunAsync().Forget();
        FrameLoop.RunFrame(0.02);
    }
}
