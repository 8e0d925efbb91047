using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Tutorial;

/// <summary>The label of a <see cref="SignpostPoint"/>: faces the camera, grows with the distance, and fades where it would only be in the way.</summary>
[CallbackOrder(Late = 70)]
public sealed class SignpostUI : Component
{
    /// <summary>Shares of the whole a second.</summary>
    private const float FadeSpeed = 0.66f;

    public CanvasGroup content = null!;
    public Text? distanceText;

    /// <summary>None as long as nobody has set the sign up.</summary>
    private SignpostPoint? signpostPoint;
    private Vector3 startForward;
    private float _targetAlpha;
    private int _shown = -1;

    public float Distance => signpostPoint!.Distance;

    public void SetSignpostPoint(SignpostPoint point)
    {
        signpostPoint = point;
        point.UI = this;
        point.OwnCanvas.Transform.SetParent(point.Transform);
        point.OwnCanvas.Transform.LocalPosition = Vector3.Zero;
    }

    public void ChangeContentActive(bool active) => _targetAlpha = active ? 1 : 0;

    public void UpdateRotation() => Transform.Rotation = signpostPoint!.TargetCamera!.Transform.Rotation;

    public void UpdateDistanceText()
    {
        int metres = (int)MathF.Round(Distance, MidpointRounding.AwayFromZero);
        if (distanceText is not null && metres != _shown)
        {
            _shown = metres;
            distanceText.Value = metres > 999
                ? string.Create(CultureInfo.InvariantCulture, $"{Distance / 1000:F1} km")
                : string.Create(CultureInfo.InvariantCulture, $"{metres} m");
        }
    }

    public void UpdateScale() =>
        Transform.LocalScale = new Vector3(Math.Clamp(Distance / signpostPoint!.MinDistance * signpostPoint.MinScale, signpostPoint.MinScale, signpostPoint.MaxScale));

    protected override void OnCreated()
    {
        startForward = Transform.Forward;
        content.Alpha = 0;
    }

    protected override void OnFrame() => content.Alpha = MathEx.MoveTowards(content.Alpha, _targetAlpha, FadeSpeed * Clock.DeltaTime);

    protected override void OnLateFrame()
    {
        bool isSeen = signpostPoint is not null && Distance < signpostPoint.MaxDistance && signpostPoint.TargetCamera.OrNone() is { } camera && Vectors.Angle(camera.Transform.Forward, startForward) < 90;
        ChangeContentActive(isSeen);
        if (isSeen)
        {
            UpdateRotation();
            UpdateDistanceText();
            UpdateScale();
        }
    }
}
