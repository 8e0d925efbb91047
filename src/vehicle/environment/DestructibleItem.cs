using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using EventName = Tovan.Vantorra.LogicDefines.Consts.EventName;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.Car;

/// <summary>A thing that stops a car that creeps against it, and breaks under one that does not.</summary>
public sealed class DestructibleItem : Component, ILoadTree, IEnvironmentInteractiveTrigger
{
    private const string BrokenOtherFragment = "BrokenOtherFragment";

    /// <summary>Speed squared times mass that a solid holds: a car of 1500 kg at 8 km/h.</summary>
    private const float HeldEnergy = 7711.729f;

    /// <summary>Kilograms, for the slowing of the car.</summary>
    public float mass = 20;

    /// <summary>Its pieces fly as if it weighed this.</summary>
    public bool usePerformanceMass = true;

    public float PerformanceMass = 2000;

    /// <summary>Its pieces break further things.</summary>
    public bool canBrokenOther;

    public SceneObject? NormalObj;
    public SceneObject? BrokenObj;
    public DestructibleItemFragment[] fragments = [];
    public EnvironmentItemEffect? effect;

    /// <summary>Stands in the way of slow cars; without it everything breaks the thing.</summary>
    public SceneObject? BlockObj;

    public Collider? myCollider;

    /// <summary>From the touch to where the effect plays.</summary>
    public Vector3 meshOffset;

    /// <summary>For authors: finds its parts by their names below its first child.</summary>
    public void InitInEditorByName()
    {
        foreach (Transform child in Transform.GetChild(0).CopyChildren())
        {
            if (child.Name.EndsWith("_broken", StringComparison.Ordinal))
            {
                BrokenObj = child.SceneObject;
            }
            else
            {
                NormalObj = child.SceneObject;
            }
        }

        myCollider = myCollider ? myCollider : NormalObj!.GetComponentInChildren<Collider>(includeInactive: true);
        if (myCollider is MeshCollider shape)
        {
            shape.IsConvex = true;
            meshOffset = shape.Mesh is { VertexCount: > 0 } mesh ? Vector3.Transform(mesh.Vertices[0].Position, Transform.Rotation) : default;
        }

        foreach (Collider collider in NormalObj!.GetComponentsInChildren<Collider>(includeInactive: true))
        {
            collider.IsTrigger = true;
            collider.SceneObject.Layer = Layers.EnvironmentItem;
        }

        effect = SceneObject.GetOrAddComponent<EnvironmentItemEffect>();
        InitFragments();
        if (SceneObject.GetComponentInParent<LoadTreeDelegate>(includeInactive: true) is { } root)
        {
            root.loadTree = this;
        }

        ResetLoadTree();
        myCollider!.SceneObject.GetOrAddComponent<EnvironmentInteractiveListener>().item = this;
    }

    public void InitFragments()
    {
        fragments = [.. BrokenObj!.GetComponentsInChildren<Body>(includeInactive: true).Select(static body => new DestructibleItemFragment
        {
            Body = body,
            Colliders = body.SceneObject.GetComponents<Collider>(),
            Renderers = body.SceneObject.GetComponents<MeshRenderer>(),
            LocalPosition = body.Transform.LocalPosition,
        })];
        foreach (MeshCollider shape in fragments.SelectMany(static f => f.Colliders).OfType<MeshCollider>())
        {
            shape.IsConvex = true;
        }
    }

    public void ResetLoadTree()
    {
        NormalObj.OrNone()?.SetActive(true);
        BrokenObj.OrNone()?.SetActive(false);
        BlockObj.OrNone()?.SetActive(false);
        if (myCollider)
        {
            myCollider.Enabled = true;
        }
    }

    public void OnEITriggerEnter(Collider other)
    {
        if (!myCollider || !myCollider.Enabled || other.AttachedBody is not { } body || !body
            || (other.SceneObject.Layer == Layers.EnvironmentItemFragment && other.SceneObject.Tag != BrokenOtherFragment))
        {
            return;
        }

        IEnvironmentInteractiveParam? car = body.GetComponent<IEnvironmentInteractiveParam>();
        Vector3 velocity = car?.GetEnvIVelocity() ?? (body.IsKinematic ? body.Transform.Forward : body.Velocity);
        float hitMass = car?.GetEnvIMass() ?? body.Mass;
        Vector3 from = car?.GetEnvIPosition() ?? body.Position;
        if (BlockObj && velocity.LengthSquared() * hitMass <= HeldEnergy)
        {
            BlockObj.SetActive(true);
            return;
        }

        body.SceneObject.GetComponentInChildren<EvaluateSystem>()?.DestroySomething();

        // Before it is off: a collider that is off has no surface to be near to.
        Vector3 point = myCollider.ClosestPoint(from);
        myCollider.Enabled = false;
        Vector3 slowed = velocity * ((hitMass - mass) / (hitMass + mass));
        if (car is not null)
        {
            car.SetEnvIVelocity(slowed);
        }
        else if (!body.IsKinematic)
        {
            body.Velocity = slowed;
        }

        float flying = usePerformanceMass ? PerformanceMass : mass;
        Crash(point, velocity * (2 * hitMass / (hitMass + flying)), car?.GetEnvIUp() ?? body.Transform.Up, car?.GetEnvIRight() ?? body.Transform.Right);
    }

    /// <summary>Breaks it and throws its pieces on, some to the left, some to the right.</summary>
    public void Crash(Vector3 point, Vector3 velocity, Vector3 up, Vector3 right)
    {
        NormalObj.OrNone()?.SetActive(false);
        BlockObj.OrNone()?.SetActive(false);
        BrokenObj.OrNone()?.SetActive(true);
        foreach (DestructibleItemFragment fragment in fragments)
        {
            if (!fragment.Body)
            {
                continue;
            }

            fragment.Body.SceneObject.SetActive(true);
            foreach (Collider collider in fragment.Colliders)
            {
                collider.SceneObject.Layer = Layers.EnvironmentItemFragment;
                collider.SceneObject.Tag = canBrokenOther ? BrokenOtherFragment : collider.SceneObject.Tag;
            }

            float aside = RandomSource.Shared.Range(-45f, 45f);
            Vector3 way = Turn(velocity / fragments.Length, aside < 0 ? -right : right, MathF.Abs(aside));
            fragment.Body.Transform.LocalPosition = fragment.LocalPosition;
            fragment.Body.Transform.LocalRotation = Quaternion.Identity;
            fragment.Body.Velocity = fragment.Body.AngularVelocity = default;
            fragment.Body.AddForceAtPosition(Turn(way, up, RandomSource.Shared.Range(0, 60f)), point, ForceMode.VelocityChange);
            fragment.CreateTime = Clock.Time;
        }

        Kernel.Event.Invoke(EventName.ON_THING_BROKEN, Transform.Position);
        EnvironmentItemManager.Instance.RegisterFragments(fragments);
        effect.OrNone()?.ShowEffect(point + meshOffset);
    }

    /// <summary>Whoever was stopped has backed off.</summary>
    internal void OnLeft() => BlockObj.OrNone()?.SetActive(false);

    protected override void OnDestroyed()
    {
        foreach (DestructibleItemFragment fragment in fragments)
        {
            EnvironmentItemManager.Existing?.UnRegisterFragment(fragment);
        }
    }

    /// <summary>Towards a direction, by at most some degrees; as long as before.</summary>
    private static Vector3 Turn(Vector3 vector, Vector3 towards, float degrees)
    {
        Vector3 axis = Vector3.Cross(vector, towards);
        return axis.Length() < Vectors.Shortest ? vector
            : Vector3.Transform(vector, Rotations.AngleAxis(MathF.Min(degrees, Vectors.Angle(vector, towards)), Vector3.Normalize(axis)));
    }
}
