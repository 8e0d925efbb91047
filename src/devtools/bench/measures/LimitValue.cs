using System.Globalization;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A value that is searched between two limits by halving what is left above or below it.</summary>
public sealed class LimitValue(float value, float min, float max)
{
    private const string Form = "Value: {0}  min: {1}  max: {2}";

    private float _speed;
    private float _valueTemp;
    private Action? _finishFunc;
    private bool _isMoving;
    private string _lastDataStr = "";
    private (float Value, float Min, float Max) _lastData;

    public float Value { get; private set; } = value;

    public float Min { get; private set; } = min;

    public float Max { get; private set; } = max;

    /// <summary>Where it is on the way to.</summary>
    public float valueTarget { get; private set; }

    public float Range => Max - Min;

    public float RangeUp => Max - Value;

    public float RangeDown => Value - Min;

    public string ToStr => Write(Value, Min, Max);

    public static LimitValue operator +(LimitValue a, float b) => a.With(ArithmeticSign.Add, b);

    public static LimitValue operator -(LimitValue a, float b) => a.With(ArithmeticSign.Subtract, b);

    public static LimitValue operator *(LimitValue a, float b) => a.With(ArithmeticSign.Multiply, b);

    public static LimitValue operator /(LimitValue a, float b) => a.With(ArithmeticSign.Divide, b);

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!_isMoving)
        {
            return;
        }

        float way = valueTarget - Value;
        float step = _speed * Clock.DeltaTime;
        if (MathF.Abs(way) >= step)
        {
            Value += way >= 0 ? step : -step;
            return;
        }

        Value = valueTarget;
        _speed = 0;
        _finishFunc?.Invoke();
        _finishFunc = null;
        _isMoving = false;
    }

    /// <summary>What the last step was, and the values before it.</summary>
    public string LastData(ArithmeticSign sign = ArithmeticSign.None, float? f = null) => _lastDataStr + (f is { } other
        ? Write(Combine(_lastData.Value, sign, other), Combine(_lastData.Min, sign, other), Combine(_lastData.Max, sign, other))
        : Write(_lastData.Value, _lastData.Min, _lastData.Max));

    public void SetValue(float value, float min, float max, LimitValueFuncData data = default) => Step("Set    ", value, min, max, data);

    /// <summary>Puts the value aside and takes another one.</summary>
    public void SetTemp(float value, LimitValueFuncData data = default)
    {
        if (IsFree())
        {
            _valueTemp = Value;
            Move(value, data);
        }
    }

    public void GetTemp(LimitValueFuncData data = default) => Step(null, _valueTemp, Min, Max, data);

    public void Up(LimitValueFuncData data = default) => Step("Up    ", (Value + Max) / 2, Value, Max, data);

    public void Down(LimitValueFuncData data = default) => Step("Down    ", (Value + Min) / 2, Min, Value, data);

    /// <summary>Also raises the upper limit, for later steps.</summary>
    public void Up(float max, LimitValueFuncData data = default)
    {
        if (max > Max)
        {
            Step("UpMax    ", (Value + Max) / 2, Value, max, data);
        }
        else
        {
            Up();
        }
    }

    public void Down(float min, LimitValueFuncData data = default)
    {
        if (min < Min)
        {
            Step("DownMin    ", (Value + Min) / 2, min, Value, data);
        }
        else
        {
            Down();
        }
    }

    public void Mid(LimitValueFuncData data = default) => Step("Mid    ", (Min + Max) / 2, Min, Max, data);

    /// <summary>Nothing below the upper limit is left.</summary>
    public void Highest(LimitValueFuncData data = default) => Step("Highest    ", Max, Max, Max, data);

    public void Lowest(LimitValueFuncData data = default) => Step("Lowest    ", Min, Min, Min, data);

    public void ToMax(LimitValueFuncData data = default) => Step(null, Max, Min, Max, data);

    public void ToMin(LimitValueFuncData data = default) => Step(null, Min, Min, Max, data);

    /// <summary>Leaves the value, which becomes the lower limit.</summary>
    public void UpRange(float max)
    {
        if (max > Max)
        {
            Remember("UpRange    ");
            (Min, Max) = (Value, max);
        }
    }

    public void DownRange(float min)
    {
        if (min < Min)
        {
            Remember("DownRange    ");
            (Min, Max) = (min, Value);
        }
    }

    private static string Write(float value, float min, float max) => string.Format(CultureInfo.InvariantCulture, Form, value, min, max);

    private static float Combine(float a, ArithmeticSign sign, float b) => sign switch
    {
        ArithmeticSign.Add => a + b,
        ArithmeticSign.Subtract => a - b,
        ArithmeticSign.Multiply => a * b,
        ArithmeticSign.Divide => a / b,
        _ => a,
    };

    private LimitValue With(ArithmeticSign sign, float b) => new(Combine(Value, sign, b), Combine(Min, sign, b), Combine(Max, sign, b));

    private void Step(string? label, float value, float min, float max, LimitValueFuncData data)
    {
        if (!IsFree())
        {
            return;
        }

        if (label is not null)
        {
            Remember(label);
        }

        (Min, Max) = (min, max);
        Move(value, data);
    }

    private void Move(float value, LimitValueFuncData data)
    {
        if (!(data.speed > 0))
        {
            Value = value;
            return;
        }

        (valueTarget, _speed, _finishFunc, _isMoving) = (value, data.speed, data.FinishFunc, true);
    }

    private void Remember(string label) => (_lastDataStr, _lastData) = (label, (Value, Min, Max));

    private bool IsFree()
    {
        if (_isMoving)
        {
            Log.Error("当前有任务未执行完成，赋值失败！");
        }

        return !_isMoving;
    }
}
