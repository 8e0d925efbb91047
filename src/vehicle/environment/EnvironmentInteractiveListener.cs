using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Sits at a thing's trigger and tells the thing what came in.</summary>
public sealed class EnvironmentInteractiveListener : Component
{
    public Component? item;

    protected override void OnTriggerEntered(Collider other)
    {
        if (!other.IsTrigger && item && item is IEnvironmentInteractiveTrigger thing)
        {
            thing.OnEITriggerEnter(other);
        }
    }

    protected override void OnTriggerExited(Collider other)
    {
        if (!other.IsTrigger && item is DestructibleItem thing && thing)
        {
            thing.OnLeft();
        }
    }
}
