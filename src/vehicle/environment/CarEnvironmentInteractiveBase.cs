using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.Car;

/// <summary>Gives a car a capsule that touches only what can break.</summary>
public abstract class CarEnvironmentInteractiveBase : Component, IEnvironmentInteractiveParam
{
    protected CapsuleCollider _collider { get; private set; } = null!;

    public abstract Vector3 GetEnvIVelocity();

    public abstract float GetEnvIMass();

    public abstract Vector3 GetEnvIPosition();

    public abstract Vector3 GetEnvIUp();

    public abstract Vector3 GetEnvIRight();

    public abstract void SetEnvIVelocity(Vector3 v);

    /// <summary>As long and as wide as the car.</summary>
    public virtual void UpdateColliderByBounds(Bounds bounds)
    {
        Vector3 size = Vector3.Max(bounds.Size, new Vector3(0.001f));
        _collider.Radius = size.X / 2;
        _collider.Height = size.Z;
        _collider.Centre = new Vector3(bounds.Centre.X, 0, bounds.Centre.Z);
        _collider.Enabled = true;
    }

    protected override void OnCreated()
    {
        SceneObject holder = SceneObject.AddChild("Collider for Environment Item");
        holder.Layer = Layers.AddCol;
        _collider = holder.AddComponent<CapsuleCollider>();
        _collider.Axis = CapsuleAxis.Z;

        // Off until the car has its size: what a body has in its first step gives it its weight.
        _collider.Enabled = false;
        _collider.IncludedLayers = (1 << Layers.EnvironmentItem) | (1 << Layers.EnvironmentItemFragment);
    }
}
