using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The wheels of a view beside the settings of their corners.</summary>
internal static class ViewWheels
{
    public static void Tune(CarView view, CarParameter parameter, CarWheelModify modify)
    {
        WheelsConfig wheels = parameter.Wheels;
        Tune(new WheelTuning(parameter, wheels.FrontLeft, modify.Front), view.FL_WheelView, view.FL_WheelHubView);
        Tune(new WheelTuning(parameter, wheels.FrontRight, modify.Front), view.FR_WheelView, view.FR_WheelHubView);
        Tune(new WheelTuning(parameter, wheels.BackLeft, modify.Back), view.BL_WheelView, view.BL_WheelHubView);
        Tune(new WheelTuning(parameter, wheels.BackRight, modify.Back), view.BR_WheelView, view.BR_WheelHubView);
        view.ForceUpdateShadow();
    }

    /// <summary>As the model came, for the next car that wears the view.</summary>
    public static void Reset(CarView view, CarParameter parameter)
    {
        WheelsConfig wheels = parameter.Wheels;
        Reset(view.FL_WheelView, wheels.FrontLeft);
        Reset(view.FR_WheelView, wheels.FrontRight);
        Reset(view.BL_WheelView, wheels.BackLeft);
        Reset(view.BR_WheelView, wheels.BackRight);
    }

    private static void Tune(in WheelTuning tuning, Transform? wheel, Transform? hub)
    {
        tuning.Scale(wheel, hub);
        tuning.Place(wheel);
    }

    private static void Reset(Transform? wheel, WheelsConfig.WheelConfig untuned)
    {
        if (!wheel)
        {
            return;
        }

        wheel.LocalScale = untuned.ViewScale;
        if (wheel.Parent is { } pivot)
        {
            pivot.LocalPosition = untuned.Position;
            pivot.LocalRotation = Quaternion.Identity;
        }
    }
}
