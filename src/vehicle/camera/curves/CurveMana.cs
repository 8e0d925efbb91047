namespace Tovan.Vantorra.Car;

/// <summary>One channel of the camera's motion: the sum of all kicks that are still running.</summary>
public sealed class CurveMana(float limitValueMin = 0, float limitValueMax = 0)
{
    private readonly List<CurveBase> _list = [];
    private float _valueAccu;
    private float _lockTimer;

    public string? type { get; set; }

    public float LimitValueMin { get; set; } = limitValueMin;

    public float LimitValueMax { get; set; } = limitValueMax;

    /// <summary>Seconds after a kick in which no other one is taken.</summary>
    public float LockTime { get; set; }

    /// <summary>Shown instead of all kicks.</summary>
    public float? shortCircuit { get; set; }

    /// <summary>Off forgets what runs.</summary>
    public bool IsOn
    {
        get;
        set
        {
            if (!value)
            {
                _list.Clear();
                _lockTimer = 0;
                _valueAccu = 0;
            }

            field = value;
        }
    }

    public bool IsLock => _lockTimer > 0;

    public bool IsUnlock => !IsLock;

    /// <summary>Within the limits.</summary>
    public float ValueAccu => IsOn ? Limit(_valueAccu) : 0;

    /// <summary>Refused while the channel is off or locked.</summary>
    public void Add(CurveBase curve)
    {
        if (IsOn && _lockTimer <= 0)
        {
            _list.Add(curve);
            _lockTimer = LockTime;
        }
    }

    public void UpdateLockTimer(float deltaTime)
    {
        if (_lockTimer > 0)
        {
            _lockTimer -= deltaTime;
        }
    }

    /// <summary>Once a frame: the channel's value.</summary>
    public float UpdateValue(float deltaTime)
    {
        if (!IsOn)
        {
            return 0;
        }

        if (shortCircuit is { } shown)
        {
            return _valueAccu = shown;
        }

        for (int i = 0; i < _list.Count; i++)
        {
            ValidValue step = _list[i].IncrementOffset(deltaTime);
            _valueAccu += step.value;
            if (!step.isValid)
            {
                _list.RemoveAt(i--);
            }
        }

        if (_list.Count == 0)
        {
            // What the sums leave behind in their last digits must not stay in the picture.
            _valueAccu = 0;
        }

        return Limit(_valueAccu);
    }

    private float Limit(float value) => value.Clamp(LimitValueMin, LimitValueMax);
}
