using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A thing that is told when something solid comes into its trigger.</summary>
public interface IEnvironmentInteractiveTrigger
{
    void OnEITriggerEnter(Collider other);
}
