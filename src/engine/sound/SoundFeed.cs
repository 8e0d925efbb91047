using Tovan.Engine.Drawing;

namespace Tovan.Engine.Sound;

/// <summary>Keeps the sound card supplied: a moment ahead while somebody plays, and for longer behind a loading picture, where the memory of whole places is collected.</summary>
internal sealed class SoundFeed
{
    /// <summary>21 ms, so that a key is heard after 43 at the latest.</summary>
    private const int QuickFrames = 4 * Mixer.BlockFrames;

    /// <summary>Where the processor draws, its threads keep those of the sound waiting for longer.</summary>
    private const int QuickFramesWithoutCard = 8 * Mixer.BlockFrames;

    /// <summary>128 ms.</summary>
    private const int PatientFrames = 24 * Mixer.BlockFrames;

    /// <summary>The shortest fade that leaves no click.</summary>
    private const int LastFrames = (int)(Voice.ClickFreeSeconds * Wave.Rate);

    /// <summary>150 ms: more than sound servers keep.</summary>
    private const int HeldBackFrames = Wave.Rate * 15 / 100;

    private readonly Action<Span<float>> _mix;
    private readonly HalvedStream _quick;
    private readonly HalvedStream _patient;
    private readonly float[] _half;

    /// <summary>What the stream that takes over plays first: silence while the other one plays its last halves, then the same as that.</summary>
    private readonly float[] _handedOver;
    private int _owedFrom;
    private int _owedTo;
    private HalvedStream _now;

    /// <param name="mix">Fills a block.</param>
    /// <param name="askedFrames">What the card takes at once.</param>
    public SoundFeed(Action<Span<float>> mix, int askedFrames)
    {
        _mix = mix;
        _quick = new HalvedStream(Gl.IsSoftware ? QuickFramesWithoutCard : QuickFrames, askedFrames);
        _patient = new HalvedStream(PatientFrames, askedFrames);
        _half = new float[_patient.Frames * 2];
        _handedOver = new float[_patient.Frames * 4];
        _now = _quick;
        _now.Play();
    }

    /// <summary>False while the card has enough.</summary>
    public bool TryFill()
    {
        if (!_now.HasRoom)
        {
            return false;
        }

        Span<float> half = _half.AsSpan(0, _now.Frames * 2);
        HalvedStream wanted = Window.IsInHurry ? _patient : _quick;
        bool isLast = wanted != _now && _owedFrom == _owedTo;
        Mix(half);
        if (isLast)
        {
            HandOver(half);
        }

        _now.Give(half);
        if (isLast)
        {
            _now = wanted;
            _now.Stop();
            _now.Play();
        }

        return true;
    }

    /// <summary>Plays a last fade to its end.</summary>
    /// <param name="longestMs">A card that has stopped must not hold up the end of the game.</param>
    public void End(int longestMs)
    {
        Span<float> half = _half.AsSpan(0, _now.Frames * 2);
        Mix(half);
        Fade(half, LastFrames, isIn: false);

        // The system holds back what it was given: silence pushes the fade through before the card is closed.
        int halves = 3 + (HeldBackFrames / _now.Frames);
        long beganMs = Environment.TickCount64;
        for (int given = 0; given < halves && Environment.TickCount64 - beganMs < longestMs; Thread.Sleep(1))
        {
            if (_now.HasRoom)
            {
                _now.Give(half);
                half.Clear();
                given++;
            }
        }
    }

    public void Unload()
    {
        _quick.Unload();
        _patient.Unload();
    }

    private static void Fade(Span<float> half, int frames, bool isIn)
    {
        for (int i = 0; i < half.Length; i++)
        {
            float share = MathF.Min(1, i / (2f * frames));
            half[i] *= isIn ? share : 1 - share;
        }
    }

    private void Mix(Span<float> half)
    {
        int owed = Math.Min(half.Length, _owedTo - _owedFrom);
        _handedOver.AsSpan(_owedFrom, owed).CopyTo(half);
        _owedFrom += owed;
        for (; owed < half.Length; owed += Mixer.BlockFrames * 2)
        {
            _mix(half.Slice(owed, Mixer.BlockFrames * 2));
        }
    }

    /// <summary>The two streams begin where the card pleases, some milliseconds apart; a slow change hides that.</summary>
    private void HandOver(Span<float> last)
    {
        (_owedFrom, _owedTo) = (0, last.Length * 2);
        _handedOver.AsSpan(0, last.Length).Clear();
        Span<float> first = _handedOver.AsSpan(last.Length, last.Length);
        last.CopyTo(first);
        Fade(first, last.Length / 2, isIn: true);
        Fade(last, last.Length / 2, isIn: false);
    }
}
