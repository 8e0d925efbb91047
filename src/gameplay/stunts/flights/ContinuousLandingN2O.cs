/*
 * Listens to the car's nitro component and counts bursts that follow one another within
 * LongestGap, requesting a grade when the count equals an entry of Bursts.
 */
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Nitro from landing after landing, within one cycle.</summary>
public sealed class ContinuousLandingN2O : MultiplyScorer
{
    private float _lastTriggerTime = float.MinValue;
    private int _windowCount;

    /// <summary>How many bursts make each grade.</summary>
    public List<float> Bursts = [2, 3, 4];

    /// <summary>Seconds between two.</summary>
    public float LongestGap = 120;

    protected override void Begin()
    {
        if (Car.GetComponent<N2AcceFallGround>() is { } nitro)
        {
            Hear(() => nitro.AddStartEvent(OnStartTimeN2Acce), () => nitro.RemoveStartEvent(OnStartTimeN2Acce));
        }
    }

    private void OnStartTimeN2Acce(float seconds)
    {
        if (System.scoring)
        {
            // The gap runs from the previous burst, not from the first.
            _windowCount = Now - _lastTriggerTime < LongestGap ? _windowCount + 1 : 1;
            _lastTriggerTime = Now;
            // A first burst is not in the list, so IndexOf gives -1 and RequestExecute refuses
            // level 0; a fifth ends the same way.
            RequestExecute(Bursts.IndexOf(_windowCount) + 1);
        }
    }
}
