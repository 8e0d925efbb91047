using Raylib_cs;

namespace Tovan.Engine.Sound;

/// <summary>Plays the mix on the machine's sound card. Without one the game is silent and otherwise the same.</summary>
public static class SoundDevice
{
    /// <summary>21 ms a piece: enough to ride out a collection of garbage.</summary>
    private const int PieceFrames = 1024;

    /// <summary>The library plays a centred stream this much too quietly.</summary>
    private const float CentreGain = 1 / 0.6875f;

    private static Thread? s_thread;
    private static volatile bool s_isClosing;

    static SoundDevice() => App.Closing += Close;

    public static bool IsOpen => s_thread is not null;

    /// <summary>False, with one line in the log, when there is no sound card.</summary>
    public static bool Open()
    {
        if (IsOpen)
        {
            return true;
        }

        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("There is no sound device; the game stays silent.");
            return false;
        }

        Mixer mixer = new(isExact: false);
        Sounds.HearWith(mixer);
        s_isClosing = false;
        s_thread = new Thread(() => Feed(mixer)) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.Highest };
        s_thread.Start();
        SoundCatalogue.MakeWavesAhead();
        return true;
    }

    public static void Close()
    {
        if (s_thread is { } thread)
        {
            s_isClosing = true;
            thread.Join();
            s_thread = null;
            Sounds.HearWith(null);
            Raylib.CloseAudioDevice();
        }
    }

    private static unsafe void Feed(Mixer mixer)
    {
        Raylib.SetAudioStreamBufferSizeDefault(PieceFrames);
        AudioStream stream = Raylib.LoadAudioStream(Wave.Rate, 32, 2);
        Raylib.SetAudioStreamVolume(stream, CentreGain);
        float[] piece = new float[PieceFrames * 2];
        bool isPlaying = false;
        bool hasFailed = false;
        while (!s_isClosing)
        {
            while (Raylib.IsAudioStreamProcessed(stream))
            {
                try
                {
                    for (int at = 0; at < piece.Length; at += Mixer.BlockFrames * 2)
                    {
                        mixer.Block(piece.AsSpan(at, Mixer.BlockFrames * 2));
                    }
                }
                catch (Exception error)
                {
                    // One bad sound must not end the game, nor fill its log.
                    Array.Clear(piece);
                    if (!hasFailed)
                    {
                        hasFailed = true;
                        Log.Exception(error);
                    }
                }

                fixed (float* samples = piece)
                {
                    Raylib.UpdateAudioStream(stream, samples, PieceFrames);
                }
            }

            if (!isPlaying)
            {
                isPlaying = true;
                Raylib.PlayAudioStream(stream);
            }

            Thread.Sleep(2);
        }

        Raylib.UnloadAudioStream(stream);
    }
}
