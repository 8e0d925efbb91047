using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Places around a car from which cameras look, and the way that they follow.</summary>
[ContentRecord]
public sealed partial class CarCameraPoses
{
    public Transform? FirstPersonCameraPos;
    public Transform? RearSideCameraPos;
    public Transform[] ObserverCameraArray = [];
    public Transform? HoodCameraPos;
    public Transform? ROZUCameraPos_1;
    public Transform? ROZUCameraPos_2;
    public Transform? MovieMobileCameraPos;
    public Transform? MovieFixedCameraPos;
    public ListDict<WheelConfigCameraType, Transform> WheelConfigCameraDict = new();

    private Transform? _car;

    /// <summary>What the following views trail; never without a direction.</summary>
    [Transient]
    public Vector3 ROZU_RB_Velocity { get; set; }

    [Transient]
    public Vector3 Movie_RB_Velocity { get; set; }

    public void SetCar(ICar car) => _car = car.LogicTransform;

    /// <summary>Null when the car lacks this view.</summary>
    public Transform? GetCarConfigCamera(WheelConfigCameraType type) =>
        WheelConfigCameraDict.Dict.TryGetValue(type, out Transform? place) && place ? place : null;

    /// <summary>Moves the places to where a model wants them; places that the car lacks, or of which the model says nothing, are passed over.</summary>
    public void Copy(VehicleConfig config)
    {
        Set(FirstPersonCameraPos, config.FirstPersonCameraPos, config.FirstPersonCameraRot);
        Set(RearSideCameraPos, config.RearSideCameraPos, config.RearSideCameraRot);
        Set(HoodCameraPos, config.HoodCameraPos, config.HoodCameraRot);
        Set(ROZUCameraPos_1, config.ROZUCameraPos_1, config.ROZUCameraRot_1);
        Set(ROZUCameraPos_2, config.ROZUCameraPos_2, config.ROZUCameraRot_2);
        Set(MovieMobileCameraPos, config.MovieMobileCameraPos, config.MovieMobileCameraRot);
        Set(MovieFixedCameraPos, config.MovieFixedCameraPos, config.MovieFixedCameraRot);
        for (int i = 0; i < Math.Min(ObserverCameraArray.Length, Math.Min(config.ObserverCameraArrayPos.Length, config.ObserverCameraArrayRot.Length)); i++)
        {
            Set(ObserverCameraArray[i], config.ObserverCameraArrayPos[i], config.ObserverCameraArrayRot[i]);
        }

        foreach ((WheelConfigCameraType view, Transform place) in WheelConfigCameraDict.Dict)
        {
            if (config.WheelConfigCameraPos.Dict.TryGetValue(view, out Vector3 position) && config.WheelConfigCameraRot.Dict.TryGetValue(view, out Quaternion rotation))
            {
                Set(place, position, rotation);
            }
        }
    }

    /// <summary>The view over the bonnet depends on the model.</summary>
    public void Fit(CarView view)
    {
        if (HoodCameraPos && view.Transform.FindDeep("BonnetCamera") is { } bonnet)
        {
            HoodCameraPos.LocalPosition = view.Transform.InverseTransformPoint(bonnet.Position);
        }
    }

    private static void Set(Transform? place, Vector3 position, Quaternion rotation)
    {
        // No camera looks from the middle of the car's floor.
        if (place && position != default)
        {
            place.LocalPosition = position;
            place.LocalRotation = rotation;
        }
    }
}
