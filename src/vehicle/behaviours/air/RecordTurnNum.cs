using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Counts how often a car rolls over during one flight.</summary>
[CallbackOrder(Step = StepOrder.RollCounter)]
public sealed class RecordTurnNum : CarComponent
{
    /// <summary>Degrees; the take-off has already turned the car a little.</summary>
    private const float FirstAngle = 270;

    private const float OtherAngle = 350;

    private EvaluateSystem? _evaluate;
    private Quaternion _last;
    private float _left;
    private float _right;
    private bool _isOn;

    /// <summary>Degrees since the take-off, positive to the right.</summary>
    [Transient]
    public float RotateAngle { get; set; }

    [Transient]
    public int TurnNum { get; set; }

    public void StartRecord()
    {
        if (!_isOn)
        {
            ClearData();
            _last = Transform.Rotation;
            _isOn = true;
        }
    }

    public void FinishRecord() => _isOn = false;

    public void ClearData() => (RotateAngle, TurnNum, _left, _right) = (0, 0, 0, 0);

    protected override void OnCreated()
    {
        _evaluate = GetComponent<EvaluateSystem>();
        if (_evaluate is { } evaluate)
        {
            evaluate.StartFly += StartRecord;
            evaluate.FallGround += FinishRecord;
        }
    }

    protected override void OnDestroyed()
    {
        if (_evaluate is { } evaluate)
        {
            evaluate.StartFly -= StartRecord;
            evaluate.FallGround -= FinishRecord;
        }
    }

    protected override void OnPhysicsStep()
    {
        if (!_isOn)
        {
            return;
        }

        Vector3 up = Vector3.Transform(Transform.Up, Quaternion.Conjugate(_last));
        _last = Transform.Rotation;
        float turned = MathF.Atan2(up.X, up.Y) * MathEx.RadiansToDegrees;
        RotateAngle += turned;
        _right = MathF.Max(0, _right + turned);
        _left = MathF.Max(0, _left - turned);
        float needed = TurnNum == 0 ? FirstAngle : OtherAngle;
        if (_left >= needed || _right >= needed)
        {
            TurnNum++;
            _left = MathF.Max(0, _left - needed);
            _right = MathF.Max(0, _right - needed);
        }
    }
}
