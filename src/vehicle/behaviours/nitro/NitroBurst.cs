using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Something that pushes the car for a while and tells when it begins, acts and ends.</summary>
public abstract class NitroBurst : CarComponent
{
    /// <summary>km/h up to which a burst presses the throttle for its driver.</summary>
    private const float StandingKmh = 1;

    private CarControllerInput? _input;

    protected event Action? TimingN2Acce;

    protected event Action? EndTimeN2Acce;

    /// <summary>Seconds left.</summary>
    public float TimeRemaining { get; protected set; }

    protected CarController Controller { get; private set; } = null!;

    protected Body Body => Controller.RB;

    /// <summary>km/h along the nose, negative backward.</summary>
    protected float ForwardKmh => Vector3.Dot(Body.Velocity, Transform.Forward) * CarMotion.KPHMult;

    /// <summary>A curve that pushes a standing car harder than a fast one.</summary>
    public static bool ChackCurve(Curve? curve) => curve is not null && curve.Evaluate(0) > curve.Evaluate(1);

    public void AddTimingEvent(Action handler) => TimingN2Acce += handler;

    public void RemoveTimingEvent(Action handler) => TimingN2Acce -= handler;

    public void ClearTimingEvent() => TimingN2Acce = null;

    public void AddEndEvent(Action handler) => EndTimeN2Acce += handler;

    public void RemoveEndEvent(Action handler) => EndTimeN2Acce -= handler;

    public void ClearEndEvent() => EndTimeN2Acce = null;

    /// <summary>Ends the burst without a word.</summary>
    public abstract void N2AcceReset();

    /// <summary>One step of it.</summary>
    protected abstract void Push();

    protected override void OnCreated()
    {
        Controller = GetComponent<CarController>()!;
        Controller.OnCarControlChanged += OnCarControlChanged;
        OnCarControlChanged(Controller.CarControl);
    }

    protected override void OnDestroyed() => Controller.OnCarControlChanged -= OnCarControlChanged;

    protected virtual void OnCarControlChanged(ICarControl? control) => _input = control as CarControllerInput ?? _input;

    /// <summary>A burst from a standstill needs an engine that pulls as well.</summary>
    protected void HelpToStart(float speedKmh)
    {
        if (speedKmh is >= 0 and <= StandingKmh && _input)
        {
            _input.SetAcceleration(1);
        }
    }

    /// <summary>A car that is put back on the road loses what pushed it.</summary>
    protected void StepBurst()
    {
        if (TimeRemaining > 0 && !Controller.IsCarried)
        {
            Push();
            TimingN2Acce?.Invoke();
            TimeRemaining -= Clock.FixedStep;
        }
        else
        {
            Finish();
        }
    }

    protected void Finish()
    {
        N2AcceReset();
        EndTimeN2Acce?.Invoke();
    }
}
