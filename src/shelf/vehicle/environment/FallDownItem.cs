using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A thing that falls flat the way the car goes, once.</summary>
public sealed class FallDownItem : Component, IEnvironmentInteractiveTrigger
{
    /// <summary>Seconds; 0 falls at once.</summary>
    public float FallDownTime = 0.2f;

    /// <summary>How thick it is afterwards.</summary>
    public float ThicknessCOEF = 0.5f;

    public EnvironmentItemEffect? effect;
    public Collider? myCollider;

    public bool isFallDown { get; private set; }

    /// <summary>For authors.</summary>
    public void InitInEditor()
    {
        effect = SceneObject.GetOrAddComponent<EnvironmentItemEffect>();
        myCollider = myCollider ? myCollider : SceneObject.GetComponentInChildren<Collider>(includeInactive: true);
        if (myCollider)
        {
            myCollider.Enabled = true;
            myCollider.SceneObject.GetOrAddComponent<EnvironmentInteractiveListener>().item = this;
        }
    }

    public void OnEITriggerEnter(Collider other)
    {
        if (isFallDown || other.AttachedBody is not { } body || !body)
        {
            return;
        }

        Vector3 velocity = body.GetComponent<IEnvironmentInteractiveParam>()?.GetEnvIVelocity() ?? (body.IsKinematic ? body.Transform.Forward : body.Velocity);
        Vector3 way = Vectors.Flat(velocity);
        if (way.Length() < Vectors.Shortest)
        {
            return;
        }

        isFallDown = true;
        Quaternion tipped = Rotations.FromTo(Transform.Up, way) * Transform.Rotation;
        Quaternion target = Rotations.FromTo(Vector3.Transform(Vector3.UnitZ, tipped), Vector3.UnitY) * tipped;
        Vector3 scale = Transform.LocalScale * new Vector3(1, 1, ThicknessCOEF);
        if (FallDownTime > 0)
        {
            Transform.TweenRotation(target, FallDownTime);
            Transform.TweenScale(scale, FallDownTime);
        }
        else
        {
            Transform.Rotation = target;
            Transform.LocalScale = scale;
        }

        effect.OrNone()?.ShowEffect(Transform.Position);
    }
}
