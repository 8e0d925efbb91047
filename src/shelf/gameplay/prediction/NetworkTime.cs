using Tovan.Core.Single;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One clock for those who predict motion: it runs as evenly as game time and follows the server's slowly, by averages over many frames.</summary>
public sealed class NetworkTime : MonoBehaviorSingleton<NetworkTime>
{
    private const int MaxDynamicSamples = 1000;
    private const int MinDynamicSamples = 10;
    private const double DriftCompensationRate = 0.5;

    /// <summary>Seconds; after a longer frame the clocks are set anew.</summary>
    private const float MaxDeltaTime = 1 / 12f;

    private double _incompleteAverageOffset;
    private double _averageOffset;
    private double _previousAverageOffset;
    private int _offsetSampleCount;
    private long _frameLastUpdated = -1;

    public RealNetworkTime RealNetworkTime { get; } = new();

    /// <summary>Frames in an average, at least 1.</summary>
    public int Samples { get; set; } = 256;

    /// <summary>Averages last <see cref="SamplingDuration"/> seconds at any frame rate.</summary>
    public bool AutoAdjustSampleCount { get; set; }

    public float SamplingDuration { get; set; } = 2.5f;

    /// <summary>Seconds of error from which on the clock jumps.</summary>
    public double DriftThreshold { get; set; } = 0.5;

    /// <summary>How far the last average was from the one before.</summary>
    public double AverageError { get; private set; }

    /// <summary>Server time less network time at the last look.</summary>
    public double ExactError { get; private set; }

    public double SampledRealServerTime { get; private set; }

    public float Time => (float)GetNetworkTime();

    public double TimeAsDouble => GetNetworkTime();

    public bool UpdatedThisFrame => _frameLastUpdated == Clock.FrameNumber;

    /// <summary>Not clamped.</summary>
    public static double LerpDouble(double source, double target, double t) => (target * t) + ((1 - t) * source);

    public double GetNetworkTime()
    {
        if (!Clock.InStep)
        {
            UpdateTime();
        }

        return Clock.TimeSinceSceneLoad + GetGameTimeOffset();
    }

    public float NetworkTimeToGameTime(float networkTime) => networkTime - (float)GetGameTimeOffset();

    public double NetworkTimeToGameTimeAsDouble(double networkTime) => networkTime - GetGameTimeOffset();

    /// <summary>At most halfway to the newest average before the next one is there.</summary>
    public double GetGameTimeOffset() => LerpDouble(_previousAverageOffset, _averageOffset, _offsetSampleCount * DriftCompensationRate / Samples);

    public double GetNetworkGameTimeDelta() => SampledRealServerTime - Clock.TimeSinceSceneLoad;

    public void ForceSynchronizeTime()
    {
        SampledRealServerTime = RealNetworkTime.Time;
        _averageOffset = _previousAverageOffset = GetNetworkGameTimeDelta();
        ResetSampling();
    }

    /// <summary>Once a frame, whoever asks first.</summary>
    public void UpdateTime()
    {
        if (UpdatedThisFrame)
        {
            return;
        }

        _frameLastUpdated = Clock.FrameNumber;
        SampledRealServerTime = RealNetworkTime.Time;
        ExactError = SampledRealServerTime - (Clock.TimeSinceSceneLoad + GetGameTimeOffset());
        if (Math.Abs(ExactError) > DriftThreshold || Clock.DeltaTime >= MaxDeltaTime)
        {
            ForceSynchronizeTime();
            ExactError = 0;
        }

        _incompleteAverageOffset += GetNetworkGameTimeDelta() / Samples;
        if (++_offsetSampleCount >= Samples)
        {
            EvaluateError();
            ResetSampling();
        }
    }

    public void EvaluateError()
    {
        _previousAverageOffset = GetGameTimeOffset();
        AverageError = _incompleteAverageOffset - _averageOffset;
        _averageOffset = _incompleteAverageOffset;
    }

    public void ResetSampling()
    {
        _incompleteAverageOffset = 0;
        _offsetSampleCount = 0;
        if (AutoAdjustSampleCount && Clock.SmoothDeltaTime > 0)
        {
            Samples = (int)MathF.Round(Math.Clamp(SamplingDuration / Clock.SmoothDeltaTime, MinDynamicSamples, MaxDynamicSamples));
        }
    }

    protected override void OnEnabled() => ForceSynchronizeTime();

    protected override void OnFrame() => UpdateTime();
}
