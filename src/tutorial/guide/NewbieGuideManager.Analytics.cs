using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.NewbieGuide;

/// <content>How far players get, and how long each stage takes them.</content>
public sealed partial class NewbieGuideManager
{
    private const int GuideGameType = 1099;
    private const int NoStep = -1;

    private double _recordTime;

    /// <summary>Ten times the stage, and a part of it.</summary>
    private int _curStepIdx = NoStep;

    private static ISdk? Sdk => Kernel.Inst.GetModule<ISdk>();

    public void StartNewStep(int step)
    {
        CompleteCurStep(1);
        RecordNowTime();
        _curStepIdx = step;
    }

    /// <param name="result">1 when it was done, 0 when the player had to go back.</param>
    public void CompleteCurStep(int result)
    {
        if (_curStepIdx != NoStep)
        {
            int step = _curStepIdx;
            _curStepIdx = NoStep;
            TrackCompleteStep(step, GetDurationTimeSec(), result);
        }
    }

    public void TrackCompleteStep(int step, double durationSeconds, int result) =>
        TrackCompleteStep(step % 10 == 0 ? Text(step / 10) : $"{Text(step / 10)}_{Text(step % 10)}", durationSeconds, result);

    public void TrackResetCar(string setType, string axis, int byTip) => Sdk?.TrackEvent("GameAction", new()
    {
        ["action"] = "重置", ["game_type"] = GuideGameType, ["set_type"] = setType, ["stage"] = 1, ["axis"] = axis, ["is_remind"] = byTip, ["step"] = Text(_curStepIdx),
    });

    public bool NeedRemindAccelerate() =>
        _curStepIdx is >= 30 and <= 40 && !(IsValidIdx(_currentGBIdx) && _guideBehaviors![_currentGBIdx] is GBClickBtn);

    /// <summary>As the statistics want places.</summary>
    internal static string PlaceOfCar()
    {
        Vector3 at = Level is { } level ? level.Player.position : default;
        return FormattableString.Invariant($"({at.X:F2}, {at.Y:F2}, {at.Z:F2})");
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static void TrackCompleteStep(string step, double durationSeconds, int result)
    {
        int seconds = (int)Math.Round(durationSeconds, MidpointRounding.ToEven);
        Sdk?.TrackEvent("UserGuide", new() { ["game_type"] = GuideGameType, ["step"] = step, ["event_duration"] = seconds, ["result"] = result });
        Sdk?.UserSet(new() { ["newbieGuideStepDuration_" + step] = seconds });
    }

    private void InitTrack() => _curStepIdx = NoStep;

    private void RecordNowTime() => _recordTime = Clock.RealTime;

    private double GetDurationTimeSec() => Clock.RealTime - _recordTime;
}
