using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Notices a value that keeps changing between the same two, such as a gearbox that hunts.</summary>
public sealed class AdjacentFluctuateRepeatedlyCheck
{
    private readonly List<TimeValue> _list = [];
    private readonly Dictionary<int, uint> _dict = [];
    private readonly float _timeRange;
    private readonly uint _fluctuateNum;

    private AdjacentFluctuateRepeatedlyCheck(float timeRange, uint fluctuateNum) => (_timeRange, _fluctuateNum) = (timeRange, fluctuateNum);

    /// <summary>Seconds.</summary>
    public float Timer { get; set; }

    /// <summary>Also tells the log.</summary>
    public bool IsFluctuate
    {
        get
        {
            bool isFluctuating = GetFluctuateNum() >= _fluctuateNum;
            if (isFluctuating)
            {
                Log.Info(FormattableString.Invariant($"PPP    档位导致速度不稳定！  {Timer}").StrFormat("red"));
            }

            return isFluctuating;
        }
    }

    /// <param name="timeRange">Seconds that are looked back.</param>
    /// <param name="fluctuateNum">How often both values must have come.</param>
    public static AdjacentFluctuateRepeatedlyCheck? CreateAFRC(float timeRange, uint fluctuateNum)
    {
        if (timeRange > 0 && fluctuateNum > 0)
        {
            return new(timeRange, fluctuateNum);
        }

        Log.Error("非法参数，创建失败！");
        return null;
    }

    public void UpdateTime(float deltaTime) => Timer += deltaTime;

    public void AddTimeValue(int value)
    {
        if (_list.Count > 0 && _list[^1].Value == value)
        {
            return;
        }

        // The first one stays until the next has left the time: it held when the time began.
        while (_list.Count > 1 && Timer - _list[1].Time > _timeRange)
        {
            RemoveFirst();
        }

        while (_dict.Count > (_dict.ContainsKey(value) ? 2 : 1))
        {
            RemoveFirst();
        }

        _list.Add(new(Timer, value));
        _dict[value] = _dict.GetValueOrDefault(value) + 1;
    }

    public void Clear()
    {
        Timer = 0;
        _list.Clear();
        _dict.Clear();
    }

    public uint GetFluctuateNum() => _dict.Count == 2 ? _dict.Values.Min() : 0;

    private void RemoveFirst()
    {
        int value = _list[0].Value;
        _list.RemoveAt(0);
        if (--_dict[value] == 0)
        {
            _dict.Remove(value);
        }
    }

    public readonly record struct TimeValue(float Time, int Value);
}
