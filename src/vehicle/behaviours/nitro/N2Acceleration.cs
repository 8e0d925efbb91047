using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The nitro that a player spends: pushes the car along its nose up to a top speed.</summary>
[CallbackOrder(Step = StepOrder.Nitro)]
public sealed class N2Acceleration : SpeedBurst
{
    /// <summary>m/s² over the share of the top speed.</summary>
    public Curve? acceMaxCurve;

    public float curveMultiply = 1;

    private event Action? StartTimeN2Acce;

    public void AddStartEvent(Action handler) => StartTimeN2Acce += handler;

    public void RemoveStartEvent(Action handler) => StartTimeN2Acce -= handler;

    public void ClearStartEvent() => StartTimeN2Acce = null;

    /// <summary>Takes the place of a burst that runs. Nothing happens with a curve that does not fall.</summary>
    /// <param name="speedMax">km/h.</param>
    /// <param name="n2Time">Seconds.</param>
    public void StartN2Acce(float speedMax, float n2Time, Curve? curve, float curveMultiply)
    {
        if (ChackCurve(curve))
        {
            acceMaxCurve = curve;
            this.curveMultiply = curveMultiply;
            Begin(speedMax, n2Time);
            StartTimeN2Acce?.Invoke();
        }
    }

    protected override void StartAgain(float speedMax, float n2Time) => StartN2Acce(speedMax, n2Time, acceMaxCurve, curveMultiply);

    protected override void Push()
    {
        Vector3 velocity = Body.Velocity;
        float forward = ForwardKmh;
        HelpToStart(forward);
        float push = acceMaxCurve!.Evaluate((forward / SpeedMax).Clamp()) * curveMultiply;
        if (forward < SpeedMax)
        {
            Body.AddForce(Transform.Forward * push, ForceMode.Acceleration);
        }

        if (velocity.Length() * CarMotion.KPHMult > SpeedMax)
        {
            Body.Velocity = velocity - (Vectors.Normalise(velocity) * push * Clock.FixedStep);
        }
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>Shared by all who load it.</summary>
        public AnimationCurveScriptableObject? N2OCurve;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
