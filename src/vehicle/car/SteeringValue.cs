namespace Tovan.Vantorra.Car;

/// <summary>What the steering works out on its way, in the order of the recorder's columns.</summary>
public enum SteeringValue
{
    /// <summary>rad/s, before anything helped.</summary>
    angularVelocityY_0,

    /// <summary>With the help against a slide.</summary>
    angularVelocityY_DRH,

    angularHelpMultiplier,
    angularHelp_0,
    angularHelp_1_HandBrake,

    /// <summary>What the limit of a slide leaves.</summary>
    limitMultiplier,

    angularVelocityY_1,
    angularVelocityY_2,

    /// <summary>Degrees that the drift help steers by itself.</summary>
    helpAngle_0,

    /// <summary>rad/s at low speed with throttle and brake.</summary>
    angularVelocity_y_0,

    angularVelocity_y_Add,
    angularVelocity_y_1,

    /// <summary>Of the lock, at this speed.</summary>
    steerMultiplayer,

    targetSteerAngle,
    targetAngle,
    currentAngleDiff,

    /// <summary>Degrees a second.</summary>
    steerAngleChangeSpeed,

    CurrentSteerAngle_0,
    CurrentSteerAngle_1,
}
