using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>The numbers that the car's geometry is written with, in single precision.</summary>
public readonly struct ConfigConst
{
    /// <summary>One degree in radians.</summary>
    public const float RADIAN = 0.017453292f;

    /// <summary>One radian in degrees.</summary>
    public const float ANGLE = 57.29578f;

    /// <summary>One degree in radians.</summary>
    public const float ONE_ANGLE = 0.017453292f;

    /// <summary>Ten degrees in radians.</summary>
    public const float TEN_ANGLE = 0.17453292f;

    public const float PI = 3.1415927f;
    public const float PI_2 = 6.2831855f;
    public const float PI_ON_180 = 0.017453292f;
    public const float INV_PI_ON_180 = 57.29578f;
    public const float INV_PI = 0.31830987f;
    public const float INV_PI_2 = 0.15915494f;
    public const float EXP = 2.7182817f;
    public const float INV_EXP = 0.36787945f;

    public static readonly Matrix4 UNIT_MATRIX4X4 = Matrix4.Identity;
}
