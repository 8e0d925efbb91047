using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <content>The view that the car wears, and the tuning that its owner gave it.</content>
public partial class VehicleSimulator
{
    private CarView? _view;

    public CarParameter? CarParameter { get; private set; }

    public CarWheelModify CarWheelModify { get; } = new();

    [Transient]
    public CarView? CarView
    {
        get => _view ? _view : null;
        set
        {
            CarView? old = _view;
            if (!ReferenceEquals(old, value))
            {
                _view = value;
                OnCarViewChanged?.Invoke(old, value);
            }
        }
    }

    private bool HasAllWheelViews => CarView is { } view && view.FL_WheelView && view.FR_WheelView && view.BL_WheelView && view.BR_WheelView;

    /// <summary>Puts a view on, or with none takes off the one that the car wears. The model's settings come first.</summary>
    public void BindView(CarView? view)
    {
        if (CarView is { } old)
        {
            Release(old);
        }

        CarView = view ? view : null;
        ResetLastPos();
        if (!view)
        {
            OnUnBindView();
            Outline.Measure(null);
            SteerChangeSpeedToVelocity = SteerChangeSpeedFromVelocity = null;
            return;
        }

        if (view.GetComponent<LevelOfDetail>() is { } levels)
        {
            levels.Enabled = true;
        }

        view.Car = this;
        view.SyncTransform(Transform.Position, Transform.Rotation);
        Outline.Measure(view.MeshRenderers, view.MainMeshRenderer);
        Outline.Main = view.MainMeshRenderer;
        SetMeshCollider(view.ColliderMesh);
        SetSteerChangeSpeedVelocityAnimationCurve(ref SteerChangeSpeedToVelocity, ref SteerChangeSpeedFromVelocity);
        BindWheels(view);
        CarCameraPoses.Fit(view);
        OnBindView(view);
        Silence(view);
        view.Activate(this);
    }

    public void SetMeshCollider(Mesh? mesh)
    {
        if (_hull is { } hull && hull)
        {
            hull.Mesh = mesh;
        }

        OnColliderBoundsUpdate?.Invoke(LocalBounds);
    }

    public void ApplyCarParameter(CarParameter? parameter)
    {
        CarParameter = parameter;
        ApplyParameter();
    }

    public void ApplyParameter()
    {
        if (CarParameter is { } parameter && parameter)
        {
            parameter.ApplyToCar(this);
            OnCarParameterAppliedCompleted?.Invoke();
        }
    }

    public void ApplyWheelModify(CarWheelModify? modify)
    {
        CarWheelModify.Copy(modify);
        UpdateCarSimulatorWheelModify();
    }

    /// <summary>On the wheels; the view follows with <see cref="UseCarWheelModify"/>.</summary>
    public void ApplyWheelModifyByString(string? text)
    {
        CarWheelModify.SetDataFromString(text);
        UpdateCarSimulatorWheelModify();
    }

    public void UseCarWheelModify()
    {
        UpdateCarSimulatorWheelModify();
        if (CarView is { } view && CarParameter is { } parameter)
        {
            ViewWheels.Tune(view, parameter, CarWheelModify);
        }
    }

    public void UpdateCarSimulatorWheelModify()
    {
        if (CarParameter is not { } parameter)
        {
            return;
        }

        Tune(FL_Wheel!, parameter.Wheels.FrontLeft, CarWheelModify.Front);
        Tune(FR_Wheel!, parameter.Wheels.FrontRight, CarWheelModify.Front);
        Tune(BL_Wheel!, parameter.Wheels.BackLeft, CarWheelModify.Back);
        Tune(BR_Wheel!, parameter.Wheels.BackRight, CarWheelModify.Back);

        void Tune(WheelSimulator wheel, WheelsConfig.WheelConfig untuned, WheelModify modify) =>
            new WheelTuning(parameter, untuned, modify).ApplyTo(wheel.Transform, wheel.GetComponent<WheelCollider>()!);
    }

    private static void Silence(CarView view)
    {
        if (view.CarSFX)
        {
            view.CarSFX.UnInitialize();
            view.CarSFX.SceneObject.SetActive(false);
        }
    }

    private static void Bind(WheelSimulator wheel, Func<Transform?>? view)
    {
        wheel.SetWheelView(null);
        wheel.SetWheelHubView(null);
        wheel.WheelViewGetter = view;
        wheel.WheelViewPosGetter = view is null ? null : () => view() is { } seen && seen ? seen.Position : wheel.Transform.Position;
    }

    private void Release(CarView view)
    {
        foreach (WheelSimulator wheel in Wheels)
        {
            Bind(wheel, null);
        }

        if (CarParameter is { } parameter)
        {
            ViewWheels.Reset(view, parameter);
        }

        Silence(view);
        if (view.CarVFX)
        {
            view.CarVFX.UnInitialize();
            view.CarVFX.SceneObject.SetActive(false);
        }

        view.Car = null;
    }

    private void BindWheels(CarView view)
    {
        Bind(FL_Wheel!, () => view.FL_WheelView);
        Bind(FR_Wheel!, () => view.FR_WheelView);
        Bind(BL_Wheel!, () => view.BL_WheelView);
        Bind(BR_Wheel!, () => view.BR_WheelView);
        if (CarParameter is { } parameter)
        {
            ViewWheels.Tune(view, parameter, CarWheelModify);
        }
    }
}
