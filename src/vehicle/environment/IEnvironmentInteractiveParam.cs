using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>What a thing that breaks asks of whatever drives into it.</summary>
public interface IEnvironmentInteractiveParam
{
    Vector3 GetEnvIVelocity();

    /// <summary>Kilograms.</summary>
    float GetEnvIMass();

    Vector3 GetEnvIPosition();

    Vector3 GetEnvIUp();

    Vector3 GetEnvIRight();

    void SetEnvIVelocity(Vector3 v);
}
