using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Changes a tyre's grip for a while and gives it back.</summary>
public static class FrictionCurves
{
    extension(FrictionCurve)
    {
        /// <summary>The change where it says something, else what there is.</summary>
        public static FrictionCurve Return(in FrictionCurve current, in FrictionCurve change) => new(
            change.ExtremumSlip != 0 ? change.ExtremumSlip : current.ExtremumSlip,
            change.ExtremumValue != 0 ? change.ExtremumValue : current.ExtremumValue,
            change.AsymptoteSlip != 0 ? change.AsymptoteSlip : current.AsymptoteSlip,
            change.AsymptoteValue != 0 ? change.AsymptoteValue : current.AsymptoteValue,
            change.Stiffness != 0 ? change.Stiffness : current.Stiffness);

        /// <summary>One step on the way back to the reference; <paramref name="current"/> is what the step before left.</summary>
        public static FrictionCurve Return(in FrictionCurve current, in FrictionCurve reference, float totalTime, float timer, float lastTimer)
        {
            if (totalTime <= 0 || timer >= totalTime)
            {
                return reference;
            }

            float now = (timer / totalTime).Clamp();
            float before = lastTimer / totalTime;
            return new FrictionCurve(
                Move(current.ExtremumSlip, reference.ExtremumSlip),
                Move(current.ExtremumValue, reference.ExtremumValue),
                Move(current.AsymptoteSlip, reference.AsymptoteSlip),
                Move(current.AsymptoteValue, reference.AsymptoteValue),
                Move(current.Stiffness, reference.Stiffness));

            float Move(float from, float to) => to == 0 ? from : float.Lerp(ArtTool.ReverseReductionLerp(from, to, before), to, now);
        }
    }
}
