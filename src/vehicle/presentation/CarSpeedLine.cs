using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Lines that rush past at speed, over the whole picture.</summary>
public sealed class CarSpeedLine : InitializePlayer
{
    private const string Location = "Assets/Vantorra/BundleResources/VFX/CarSpeedLineController.prefab";

    /// <summary>km/h.</summary>
    public Vector2 Speed = new(80, 120);

    /// <summary>At both ends of the speeds.</summary>
    public Vector2 Intensity = new(0, 1);

    private static CarSpeedLineController? _controller;

    public override void Init(ICar? car)
    {
        base.Init(car);
        if (_controller || Camera.Main is not { } camera)
        {
            return;
        }

        _controller = camera.SceneObject.GetComponentInChildren<CarSpeedLineController>();
        if (!_controller && Assets.Load<SceneObject>(Location) is { } template)
        {
            _controller = SceneObject.Instantiate(template, camera.Transform).GetComponent<CarSpeedLineController>();
        }
    }

    /// <summary>Who has lost his car at full speed does not rush on.</summary>
    public override void UnInit()
    {
        base.UnInit();
        if (_controller)
        {
            _controller.SetAlpha(0);
        }
    }

    protected override void OnFrame()
    {
        if (Car is { } car && car.IsAlive() && _controller)
        {
            _controller.SetAlpha(MathEx.Lerp(Intensity.X, Intensity.Y, MathEx.InverseLerp(Speed.X, Speed.Y, car.SpeedInHour)));
        }
    }

    protected override void OnDestroyed()
    {
        if (_controller)
        {
            Destroy(_controller.SceneObject);
        }

        _controller = null;
    }
}
