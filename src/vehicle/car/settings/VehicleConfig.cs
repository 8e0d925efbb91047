using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A model's name, centre of mass and places for cameras, all in the car's axes.</summary>
[ContentRecord]
public sealed class VehicleConfig
{
    public string VehicleName = "";
    public string OverrideCameraPreset_FreeRoam = "";
    public string OverrideCameraPreset_Other = "";
    public Vector3 COM;
    public Vector3 FirstPersonCameraPos;
    public Quaternion FirstPersonCameraRot = Quaternion.Identity;
    public Vector3 RearSideCameraPos;
    public Quaternion RearSideCameraRot = Quaternion.Identity;
    public Vector3[] ObserverCameraArrayPos = [];
    public Quaternion[] ObserverCameraArrayRot = [];
    public Vector3 HoodCameraPos;
    public Quaternion HoodCameraRot = Quaternion.Identity;
    public Vector3 ROZUCameraPos_1;
    public Quaternion ROZUCameraRot_1 = Quaternion.Identity;
    public Vector3 ROZUCameraPos_2;
    public Quaternion ROZUCameraRot_2 = Quaternion.Identity;
    public Vector3 MovieMobileCameraPos;
    public Quaternion MovieMobileCameraRot = Quaternion.Identity;
    public Vector3 MovieFixedCameraPos;
    public Quaternion MovieFixedCameraRot = Quaternion.Identity;
    public ListDict<WheelConfigCameraType, Vector3> WheelConfigCameraPos = new();
    public ListDict<WheelConfigCameraType, Quaternion> WheelConfigCameraRot = new();
}
