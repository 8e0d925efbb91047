/*
 * Starts the first duel through GBStartLevel, with the wait in Args1 and the length in Args2, both
 * in milliseconds. The constructor reads them, and Prepare hands them to the lesson in seconds
 * before it is entered.
 */
using System.Globalization;
using cfg;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The first duel.</summary>
public sealed class GBStartSoloPK1 : GBStartLevel<TutorialStep08Controller>
{
    private readonly float _waitTimeMs = 3000;
    private readonly float _totalTimeMs = 180_000;

    public GBStartSoloPK1(GuideBehaviorInfo row) : base(row)
    {
        bool hasWait = TryRead(row.Args1, out float wait);
        bool hasTotal = TryRead(row.Args2, out float total);
        // Args2 counts only if Args1 parses: a bad first value keeps both defaults, a bad second
        // one keeps just the 180000.
        if (hasWait)
        {
            _waitTimeMs = wait;
            _totalTimeMs = hasTotal ? total : _totalTimeMs;
        }

        if (!hasWait || !hasTotal)
        {
            Kernel.Log.Error($"数据解析错误！({row.Args1},{row.Args2})");
        }
    }

    internal override float PatienceSeconds => 10 + (_waitTimeMs / 1000);

    /// <summary>
    /// With the defaults the lesson gets 3 and 180 seconds.
    /// </summary>
    protected override void Prepare(TutorialStep08Controller lesson) => (lesson.waitSecond, lesson.duration) = (_waitTimeMs * 0.001f, _totalTimeMs * 0.001f);

    private static bool TryRead(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
