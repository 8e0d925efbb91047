using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines;

namespace Tovan.Vantorra.GamePlay;

/// <summary>For those who tune cars: how far the car slides beside its nose.</summary>
public sealed class CarVelocityAngle : InitializePlayer
{
    private const float Most = 90;

    public Image? velocityAngleBG { get; set; }

    public Image? velocityAngleValue { get; set; }

    public Image? VelocityAnglePointer { get; set; }

    /// <summary>The share of the gauge at which the middle colour is reached.</summary>
    public float midProgress { get; set; } = 0.66f;

    public Colour startColor { get; set; } = Colour.White;

    public Colour midColor { get; set; } = Colour.Parse("#FFB52E");

    public Colour endColor { get; set; } = Colour.Parse("#E5483A");

    protected override void OnFrame()
    {
        if (!GameRuntimeConfig.EnableDebug || carController is not { IsDestroyed: false } car || !car.IWheels.Any(static wheel => wheel.HasSideSlip))
        {
            Show(false);
            return;
        }

        float angle = Math.Clamp(car.VelocityAngle, -Most, Most);
        float part = MathF.Abs(angle) / Most;
        Transform.LocalScale = new Vector3(angle > 0 ? -1 : 1, 1, 1);
        if (velocityAngleValue)
        {
            velocityAngleValue.FillAmount = part;
            velocityAngleValue.Colour = ColourAt(part);
        }

        if (VelocityAnglePointer)
        {
            VelocityAnglePointer.Transform.LocalRotation = Rotations.FromEuler(0, 0, Most - MathF.Abs(angle));
        }

        Show(true);
    }

    internal Colour ColourAt(float part) => part < midProgress
        ? Colour.Lerp(startColor, midColor, MathF.Pow(part / midProgress, 3))
        : Colour.Lerp(midColor, endColor, (part - midProgress) / (1 - midProgress));

    private void Show(bool isShown)
    {
        foreach (Image? image in (ReadOnlySpan<Image?>)[velocityAngleBG, velocityAngleValue, VelocityAnglePointer])
        {
            if (image && image.SceneObject.ActiveSelf != isShown)
            {
                image.SceneObject.SetActive(isShown);
            }
        }
    }
}
