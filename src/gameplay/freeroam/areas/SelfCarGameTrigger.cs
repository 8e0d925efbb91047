using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A volume for the player's own car alone. Its hull counts, not the panels that come loose: so each visit is told once.</summary>
public abstract class SelfCarGameTrigger : BaseGameLateTrigger<ICar>
{
    /// <summary>The player's car, if it is its hull that has come.</summary>
    internal static CarController? HullOfSelf(Collider collider) => HullOf(collider) is { } car && car.IsSelfCar() ? car : null;

    /// <summary>The car of which this is the hull, if physics drive it.</summary>
    internal static CarController? HullOf(Collider collider) =>
        !collider.IsTrigger && collider is MeshCollider && collider.SceneObject.GetComponentInParent<CarController>() is { } car && car.BodyCollider == collider ? car : null;

    protected override ICar? GetFromCollider(Collider collider) => HullOfSelf(collider);

    protected override void OnGameTriggerExit(ICar car)
    {
    }
}
