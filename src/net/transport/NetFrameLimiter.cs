namespace Tovan.Network;

/// <summary>How long a frame may be busy with received packets: longer while they pile up, shorter again once it is calm.</summary>
/// <param name="now">Milliseconds that never run backwards.</param>
public sealed class NetFrameLimiter(Func<long> now)
{
    // Milliseconds: for a calm frame, at the most, and what each busy frame adds.
    private const int FrameInterval = 16;
    private const int MaxFrameInterval = 32;
    private const int BreakAddTime = 5;

    /// <summary>Calm frames before the time shrinks again.</summary>
    private const int BrokenResumeFrameCount = 5;

    private long _startTime;
    private int _curFrameInterval;
    private bool _broken;
    private int _brokenCount;
    private int _calmFramesToWait;

    public void FrameStart() => _startTime = now();

    /// <summary>Ask after each packet: true when the rest must wait for the next frame.</summary>
    public bool Progress()
    {
        _broken = now() - _startTime >= _curFrameInterval;
        return _broken;
    }

    public void FrameEnd()
    {
        if (_broken)
        {
            _brokenCount++;
            _calmFramesToWait = BrokenResumeFrameCount;
        }
        else if (_brokenCount > 0 && --_calmFramesToWait < 0)
        {
            _calmFramesToWait = 0;
            _brokenCount--;
        }

        _broken = false;
        _curFrameInterval = Math.Min(MaxFrameInterval, FrameInterval + (BreakAddTime * _brokenCount));
    }
}
