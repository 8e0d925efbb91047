using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What holds for all rigs of a scene: how they find their car, and what they aim at.</summary>
public sealed class CarScore_Data : Component
{
    public MountScriptMode mode;

    /// <summary>km/h, rising.</summary>
    public float[] AccelerationTime_SpeedTarget = [50, 100, 150, 200];

    /// <summary>km/h.</summary>
    public float BrakingDistance_SpeedTarget = 100;

    /// <summary>Degrees.</summary>
    public float SlopeGlide_Angle = 30;

    /// <summary>Metres.</summary>
    public float SlopeGlide_Distance = 1000;

    public enum MountScriptMode
    {
        /// <summary>The rig sits with the player's input and finds the car through the camera.</summary>
        AwakeInput,

        /// <summary>The rig sits on the car.</summary>
        AwakeCar,
    }

    public static CarScore_Data? Instance { get; private set; }

    protected override void OnCreated() => Instance = this;
}
