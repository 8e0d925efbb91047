using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.Car;

/// <summary>The car's side of breaking things. The capsule for them must not change how the car turns.</summary>
public class CarEnvironmentInteractive : CarEnvironmentInteractiveBase
{
    private ICar? _car;
    private int _needUpdate;

    public ICar Car => _car ??= GetComponent<ICar>()!;

    public override Vector3 GetEnvIVelocity() => Car.Velocity;

    public override float GetEnvIMass() => Car.RB.Mass;

    public override Vector3 GetEnvIPosition() => Transform.Position;

    public override Vector3 GetEnvIUp() => Transform.Up;

    public override Vector3 GetEnvIRight() => Transform.Right;

    public override void SetEnvIVelocity(Vector3 v)
    {
        if (Car.RB is { IsKinematic: false } body && body)
        {
            body.Velocity = v;
        }
    }

    public override void UpdateColliderByBounds(Bounds bounds)
    {
        base.UpdateColliderByBounds(bounds);

        // Now, and once more when the solver has taken the new hull.
        _needUpdate = 2;
        UpdateInertiaTensor();
    }

    public void UpdateInertiaTensor()
    {
        if (Car.RB is { IsKinematic: false } body && body)
        {
            _collider.Enabled = false;
            body.ResetInertia();
            _collider.Enabled = true;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Car.OnColliderBoundsUpdate += UpdateColliderByBounds;
        foreach (IWheel wheel in Car.IWheels)
        {
            if (wheel.WheelTransform.SceneObject.GetComponent<WheelCollider>() is { } tyre)
            {
                tyre.ExcludedLayers |= 1 << Layers.EnvironmentItemFragment;
            }
        }
    }

    protected override void OnPhysicsStep()
    {
        if (_needUpdate > 0 && Car.RB is { IsKinematic: false } && --_needUpdate == 0)
        {
            UpdateInertiaTensor();
        }
    }
}
