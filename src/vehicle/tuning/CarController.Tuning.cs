using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <content>Takes on the settings of a model and the player's tuning of the wheels.</content>
public partial class CarController
{
    /// <summary>The settings of the model.</summary>
    public CarParameter? Parameter;

    /// <summary>The car's own copy, for authors who change it.</summary>
    public WheelTuningLimit wheelTuningLimit = new();

    private readonly CarWheelModify _carWheelModify = new();

    [Transient]
    public override CarParameter? CarParameter
    {
        get => Parameter;
        set => Parameter = value;
    }

    public override CarWheelModify CarWheelModify => _carWheelModify;

    /// <summary>Authors move the sliders below.</summary>
    public bool InWheelconfig { get; private set; }

    public EditorWheelModifys editorCurWheelModifys { get; } = new();

    public override void ApplyCarParameter(CarParameter? parameter)
    {
        CarParameter = parameter;
        ApplyParameter();
    }

    /// <summary>The model's settings come into force at the start of the next physics step.</summary>
    public void ApplyParameter() => OnPhysicsStep += DoApplyOnce;

    public override void ApplyWheelModify(CarWheelModify? modify) => _carWheelModify.Copy(modify);

    public override void ApplyWheelModifyByString(string? modifyData) => _carWheelModify.SetDataFromString(modifyData);

    public override void ApplyWheelModifyImmediate(CarWheelModify? modify)
    {
        ApplyWheelModify(modify);
        UpdateCarWheelModify();
    }

    public override void ApplyWheelModifyByStringImmediate(string? modifyData)
    {
        ApplyWheelModifyByString(modifyData);
        UpdateCarWheelModify();
    }

    public void UpdateCarWheelModify()
    {
        UpdateCarLogicWheelModify();
        UpdateCarViewWheelModify(CarView);
    }

    /// <summary>On the wheels that carry the car.</summary>
    public void UpdateCarLogicWheelModify()
    {
        if (Parameter is not { } parameter)
        {
            return;
        }

        WheelsConfig wheels = parameter.Wheels;
        new WheelTuning(parameter, wheels.FrontLeft, _carWheelModify.Front).ApplyTo(FL_Wheel!);
        new WheelTuning(parameter, wheels.FrontRight, _carWheelModify.Front).ApplyTo(FR_Wheel!);
        new WheelTuning(parameter, wheels.BackLeft, _carWheelModify.Back).ApplyTo(BL_Wheel!);
        new WheelTuning(parameter, wheels.BackRight, _carWheelModify.Back).ApplyTo(BR_Wheel!);
    }

    /// <summary>On the wheels that are seen.</summary>
    public void UpdateCarViewWheelModify(CarView? view)
    {
        if (view && Parameter is { } parameter)
        {
            ViewWheels.Tune(view, parameter, _carWheelModify);
        }
    }

    public void ResetCarViewWheelModify(CarView oldView)
    {
        if (Parameter is { } parameter)
        {
            ViewWheels.Reset(oldView, parameter);
        }
    }

    /// <summary>Lets an author try the range of every value on this car.</summary>
    public void StartWheelConfig()
    {
        Parameter ??= new CarParameter();
        Parameter.LoadFromCar(this);
        editorCurWheelModifys.ToDefault(Parameter);
        UpdateWheel();
        InWheelconfig = true;
    }

    public void OnCurWheelModifyChange()
    {
        if (InWheelconfig)
        {
            _carWheelModify.Copy(Parameter!, editorCurWheelModifys.Front, editorCurWheelModifys.Back);
            EditorUpdateCarWheelModify();
        }
    }

    public void OnUpdateWheelTuningLimit()
    {
        if (InWheelconfig)
        {
            Parameter!.wheelTuningLimit.CopyFrom(wheelTuningLimit);
            OnCurWheelModifyChange();
        }
    }

    public void DefaltWheelConfig()
    {
        editorCurWheelModifys.ToDefault(Parameter!);
        _carWheelModify.ToDefault();
        EditorUpdateCarWheelModify();
    }

    public void ExitWheelConfig()
    {
        InWheelconfig = false;
        DefaltWheelConfig();
    }

    public void EditorUpdateCarWheelModify()
    {
        UpdateCarLogicWheelModify();
        WheelsConfig wheels = Parameter!.Wheels;
        new WheelTuning(Parameter, wheels.FrontLeft, _carWheelModify.Front).Scale(FL_Wheel!.WheelView, FL_Wheel.WheelHub);
        new WheelTuning(Parameter, wheels.FrontRight, _carWheelModify.Front).Scale(FR_Wheel!.WheelView, FR_Wheel.WheelHub);
        new WheelTuning(Parameter, wheels.BackLeft, _carWheelModify.Back).Scale(BL_Wheel!.WheelView, BL_Wheel.WheelHub);
        new WheelTuning(Parameter, wheels.BackRight, _carWheelModify.Back).Scale(BR_Wheel!.WheelView, BR_Wheel.WheelHub);
    }

    /// <summary>A hook for cars that have more to bring in line with their settings.</summary>
    protected virtual void UpdateComponents()
    {
    }

    private void DoApplyOnce(VehicleController car)
    {
        OnPhysicsStep -= DoApplyOnce;
        if (Parameter is not { } parameter)
        {
            return;
        }

        parameter.ApplyToCar(this);
        RefreshCenterOfMass();
        UpdateSteering();
        UpdateTransmission();
        UpdateWheel();
        UpdateComponents();
        UpdateCarLogicWheelModify();
        ResettingVehicle(changeRotation: false, resetRigidbody: false);
        OnCarParameterAppliedCompleted?.Invoke();
    }
}
