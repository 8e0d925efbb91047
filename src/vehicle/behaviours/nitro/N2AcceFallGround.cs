using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Nitro for a good landing, when the throttle is pressed just as the wheels touch down.</summary>
[CallbackOrder(Step = StepOrder.LandingNitro)]
public sealed class N2AcceFallGround : SpeedBurst
{
    /// <summary>Seconds between the wheels and the floor when the springs give way. Either may be told first, and the worse of both counts.</summary>
    private const float StrikeSeconds = 0.06f;

    private const sbyte NoReward = sbyte.MaxValue;

    private InputKeyCode? _keys;
    private RecordTurnNum? _turns;
    private EvaluateSystem? _evaluate;
    private sbyte _grade;

    // One flight, from take-off to the decision.
    private bool _isEvaluating;
    private float _timer;
    private float? _pressedAt;
    private float? _landedAt;
    private bool _isPressed;
    private sbyte? _announced;
    private float _announcedAt;

    private event Action<float>? StartTimeN2Acce;

    /// <summary>With the grade, 0 for S and 1 for A, just before its burst starts.</summary>
    public event Action<int>? StartAcceGrade;

    private N2OFallGroundCurve? Reward => _grade == 0 ? Settings.N2OCurveS : Settings.N2OCurveA;

    private Config Settings => Controller.CarComponents.N2AcceFallGroundConfig;

    /// <summary>Handlers get the burst's seconds.</summary>
    public void AddStartEvent(Action<float> handler) => StartTimeN2Acce += handler;

    public void RemoveStartEvent(Action<float> handler) => StartTimeN2Acce -= handler;

    public void ClearStartEvent() => StartTimeN2Acce = null;

    /// <param name="speedMax">km/h.</param>
    /// <param name="n2Time">Seconds.</param>
    public void StartN2Acce(float speedMax, float n2Time)
    {
        Begin(speedMax, n2Time);
        StartTimeN2Acce?.Invoke(n2Time);
    }

    /// <summary>Both rewards are there and fall with the speed.</summary>
    public bool CheckCurve() => Settings is { N2OCurveS: { } s, N2OCurveA: { } a } && ChackCurve(s.curve) && ChackCurve(a.curve);

    public void StartFly()
    {
        if (!_isEvaluating)
        {
            Clear();
            _isEvaluating = true;
        }
    }

    public void FallGround()
    {
        if (_isEvaluating && _landedAt is null)
        {
            _landedAt = _timer;
            _isPressed |= _timer - _pressedAt <= CarStaticData.Instance.n2AcceFallGround_BeforeTime;
        }
    }

    /// <summary>The throttle went down or up.</summary>
    public void AcceDown(bool isDown)
    {
        if (!_isEvaluating)
        {
            return;
        }

        if (!isDown)
        {
            _isPressed = false;
        }
        else if (_landedAt is { } landed)
        {
            _isPressed |= _timer - landed <= CarStaticData.Instance.n2AcceFallGround_BehindTime;
        }
        else
        {
            _pressedAt = _timer;
        }
    }

    /// <summary>Forgets the flight.</summary>
    public void Clear()
    {
        _isEvaluating = _isPressed = false;
        _timer = 0;
        _pressedAt = _landedAt = null;
        _announced = null;
    }

    public void AddKey()
    {
        _keys?.Add_WKeyCodeDown(WKeyCodeDown);
        _keys?.Add_WKeyCodeUp(WKeyCodeUp);
    }

    public void RemoveKey()
    {
        _keys?.Remove_WKeyCodeDown(WKeyCodeDown);
        _keys?.Remove_WKeyCodeUp(WKeyCodeUp);
        _keys = null;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _turns = GetComponent<RecordTurnNum>();
        _evaluate = GetComponent<EvaluateSystem>();
        if (_evaluate is { } evaluate)
        {
            evaluate.StartFly += StartFly;
            evaluate.FallGround += FallGround;
            evaluate.FallGround_S += Evaluate_SA_S;
            evaluate.FallGround_A += Evaluate_SA_A;
            evaluate.FallGround_B += Evaluate_SA_B;
            evaluate.FallGround_C += Evaluate_SA_C;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        RemoveKey();
        if (_evaluate is { } evaluate)
        {
            evaluate.StartFly -= StartFly;
            evaluate.FallGround -= FallGround;
            evaluate.FallGround_S -= Evaluate_SA_S;
            evaluate.FallGround_A -= Evaluate_SA_A;
            evaluate.FallGround_B -= Evaluate_SA_B;
            evaluate.FallGround_C -= Evaluate_SA_C;
        }
    }

    protected override void OnCarControlChanged(ICarControl? control)
    {
        base.OnCarControlChanged(control);
        RemoveKey();
        if (control is CarControllerInput input && input)
        {
            _keys = input.GetComponent<InputKeyCode>();
            AddKey();
        }
    }

    protected override void OnPhysicsStep()
    {
        _timer += _isEvaluating ? Clock.FixedStep : 0;
        base.OnPhysicsStep();
        if (_landedAt is { } landed)
        {
            Decide(_timer - landed);
        }
    }

    protected override void StartAgain(float speedMax, float n2Time) => StartN2Acce(speedMax, n2Time);

    protected override void Push()
    {
        if (!CheckCurve())
        {
            return;
        }

        float forward = ForwardKmh;
        HelpToStart(forward);
        if (forward < SpeedMax)
        {
            Body.AddForce(Transform.Forward * Reward!.curve.Evaluate(MathF.Max(forward / SpeedMax, 0)), ForceMode.Acceleration);
        }
    }

    private void Decide(float sinceLanding)
    {
        CarStaticData data = CarStaticData.Instance;
        bool isTooLate = sinceLanding > data.n2AcceFallGround_DecisionTime || (!_isPressed && sinceLanding > data.n2AcceFallGround_BehindTime);
        if (isTooLate || _announced == NoReward)
        {
            Clear();
            return;
        }

        if (!_isPressed || _announced is not { } grade || _timer - _announcedAt < StrikeSeconds)
        {
            return;
        }

        _grade = grade;
        StartAcceGrade?.Invoke(grade);
        float[] extra = data.AcrobaticsGradeForLengthenTime;
        int turns = Math.Min(_turns?.TurnNum ?? 0, extra.Length);
        if (Reward is { } reward)
        {
            StartN2Acce(reward.speedMax, reward.time + (turns > 0 ? extra[turns - 1] : 0));
        }

        Clear();
    }

    private void Announce(sbyte grade)
    {
        if (_isEvaluating)
        {
            _announcedAt = _announced is null ? _timer : _announcedAt;
            _announced = Math.Max(_announced ?? grade, grade);
        }
    }

    private void Evaluate_SA_S() => Announce(0);

    private void Evaluate_SA_A() => Announce(1);

    private void Evaluate_SA_B() => Announce(NoReward);

    private void Evaluate_SA_C() => Announce(NoReward);

    private void WKeyCodeDown() => AcceDown(true);

    private void WKeyCodeUp() => AcceDown(false);

    [ContentRecord]
    public sealed class Config
    {
        public N2OFallGroundCurve? N2OCurveS;
        public N2OFallGroundCurve? N2OCurveA;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
