using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Physics;

/// <summary>A shape that others meet. It belongs to the nearest body at or above its object, or stands still without one.</summary>
public abstract class Collider : BodyPart
{
    /// <summary>Metres; thinner than this the solver finds no inside.</summary>
    private protected const float Thinnest = 0.001f;

    private MeshSolid? _mesh;
    private Vector3 _position;
    private Quaternion _rotation;

    /// <summary>Notices what comes and goes but stops nothing.</summary>
    public bool IsTrigger
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                QueuePlacement();
            }
        }
    }

    /// <summary>Layers this collider meets even where the layer table says no.</summary>
    public int IncludedLayers { get; set => SetLayers(ref field, value); }

    /// <summary>Layers this collider never meets.</summary>
    public int ExcludedLayers { get; set => SetLayers(ref field, value); }

    /// <summary>For volumes whose listeners would stick: tells the exits when this collider or the one inside is switched off.</summary>
    public bool ExitsWhenSwitchedOff { get; set; }

    /// <summary>The convex whole, solid or trigger. None for triangles and ground.</summary>
    internal ColliderShape? Shape { get; private set; }

    /// <summary>What takes the place of <see cref="Shape"/> between two bodies that push sideways. Mostly none.</summary>
    internal ColliderShape? SkirtShape { get; private set; }

    internal TriggerProxy? Trigger { get; private set; }

    /// <summary>What carries a solid collider that has no body.</summary>
    internal RigidBody? Stand { get; private set; }

    /// <summary>Pairs it is part of now.</summary>
    internal int TouchCount { get; set; }

    /// <summary>The body whose weight it is part of, also while it is switched off.</summary>
    internal Body? WeighsFor { get; set; }

    internal JVector SolverPosition => Owner ? Owner.Rigid!.Position : _position.ToSolver();

    internal JQuaternion SolverRotation => Owner ? Owner.Rigid!.Orientation : _rotation.ToSolver();

    /// <summary>The box around it along the world's axes; without size while it is switched off.</summary>
    public virtual Bounds Bounds
    {
        get
        {
            Simulation.Sync();
            if (Shape is { } shape)
            {
                return BoxAround(shape);
            }

            return _mesh is { WorldBoundingBox: var box } ? Bounds.FromMinMax(box.Min.ToWorld(), box.Max.ToWorld()) : new Bounds(Transform.Position, default);
        }
    }

    /// <summary>The point of this collider nearest to one in the world; the point itself when it lies inside.</summary>
    public virtual Vector3 ClosestPoint(Vector3 point)
    {
        Simulation.Sync();
        if (!IsPlaced || NumberGuard.Refuses(point, "point", this))
        {
            return point;
        }

        return Shape is { } shape ? NearestOn(shape, point) : _mesh?.ClosestPoint(point) ?? point;
    }

    /// <summary>The convex shape under <paramref name="pose"/>; null when there is nothing to collide with.</summary>
    private protected abstract ColliderShape? CreateShape(in Matrix4x4 pose);

    private protected virtual ColliderShape? CreateSkirt(in Matrix4x4 pose) => null;

    /// <summary>For meshes that may be hollow while they stand still.</summary>
    private protected virtual MeshPatches? FindPatches() => null;

    private protected void SetShape<T>(ref T field, T value)
    {
        bool isRefused = (value is Vector3 vector && NumberGuard.Refuses(vector, "shape", this)) || (value is float number && NumberGuard.Refuses(number, "shape", this));
        if (!isRefused && !EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            OnReshaped();
            QueuePlacement();
        }
    }

    private protected override void Place()
    {
        _position = Transform.Position;
        _rotation = Transform.Rotation;
        if (NumberGuard.Refuses(PoseOnBody, "place", this) || NumberGuard.Refuses(_position, "position", this))
        {
            return;
        }

        if (Owner)
        {
            Shape = CreateShape(PoseOnBody);
            Owner.Colliders.Add(this);
            if (Shape is null)
            {
                return;
            }

            Shape.ShiftBy(Owner.CentreOfMassInUse);
            if (!IsTrigger)
            {
                Simulation.ShapeOwners[Shape.ShapeId] = this;
                Owner.Rigid!.AddShape(Shape, MassInertiaUpdateMode.Preserve);
                Owner.OnSolidAdded(this);
                SkirtShape = CreateSkirt(PoseOnBody);
                if (SkirtShape is not null)
                {
                    SkirtShape.ShiftBy(Owner.CentreOfMassInUse);
                    Simulation.ShapeOwners[SkirtShape.ShapeId] = this;
                    Owner.Rigid.AddShape(SkirtShape, MassInertiaUpdateMode.Preserve);
                }
            }
        }
        else if (!IsTrigger)
        {
            PlaceOnStand();
            return;
        }
        else
        {
            Shape = CreateShape(PoseOnBody);
        }

        if (IsTrigger && Shape is not null)
        {
            Trigger = new TriggerProxy(this, Shape);
            Trigger.MoveTo(SolverPosition, SolverRotation);
            Simulation.Triggers.AddProxy(Trigger, false);
        }
    }

    private protected override void Remove()
    {
        if (Trigger is not null)
        {
            Simulation.Triggers.RemoveProxy(Trigger);
            Trigger = null;
        }
        else if (Stand is not null)
        {
            _mesh?.Remove();
            Simulation.RemoveRigid(Stand);
            Stand = null;
        }
        else if (Shape is not null && Owner && Owner.Rigid is { } rigid && ReferenceEquals(Shape.RigidBody, rigid))
        {
            Simulation.WakeNeighbours(rigid);
            rigid.RemoveShape(Shape, MassInertiaUpdateMode.Preserve);
            if (SkirtShape is not null)
            {
                rigid.RemoveShape(SkirtShape, MassInertiaUpdateMode.Preserve);
            }
        }

        if (Owner)
        {
            Owner.Colliders.Remove(this);
        }

        if (Shape is not null)
        {
            Simulation.ShapeOwners.Remove(Shape.ShapeId);
        }

        if (SkirtShape is not null)
        {
            Simulation.ShapeOwners.Remove(SkirtShape.ShapeId);
        }

        Shape = SkirtShape = null;
        _mesh = null;
    }

    private protected override void MoveTo(Vector3 position, Quaternion rotation)
    {
        if ((position == _position && rotation == _rotation) || NumberGuard.Refuses(position, "position", this))
        {
            return;
        }

        _position = position;
        _rotation = rotation;
        if (Stand is not null)
        {
            Stand.Orientation = rotation.ToSolver();
            Stand.Position = position.ToSolver();
            _mesh?.FollowStand();
        }

        FollowBody();
    }

    private protected override void OnReshaped()
    {
        if (Owner && ReferenceEquals(WeighsFor, Owner))
        {
            Owner.MarkMassChanged();
        }
    }

    private protected override void OnSwitchedOff() => Touches.Forget(this, isSwitchedOff: true);

    /// <summary>For triggers: take the place of the body.</summary>
    internal void FollowBody()
    {
        if (Trigger is not null)
        {
            Trigger.MoveTo(SolverPosition, SolverRotation);
            Simulation.Triggers.Update(Trigger);
        }
    }

    private void PlaceOnStand()
    {
        Vector3 scale = new(PoseOnBody.M11, PoseOnBody.M22, PoseOnBody.M33);
        MeshPatches? mesh = MathF.Abs(scale.X * scale.Y * scale.Z) > 0 ? FindPatches() : null;
        Shape = mesh is null ? CreateShape(PoseOnBody) : null;
        if (Shape is null && mesh is null)
        {
            return;
        }

        Stand = Simulation.CreateRigid(MotionType.Static, _position, _rotation);
        if (mesh is not null)
        {
            _mesh = new MeshSolid(this, mesh, scale, Stand);
        }
        else
        {
            Simulation.ShapeOwners[Shape!.ShapeId] = this;
            Stand.AddShape(Shape, MassInertiaUpdateMode.Preserve);
        }
    }

    private Bounds BoxAround(RigidBodyShape shape)
    {
        shape.CalculateBoundingBox(SolverRotation, SolverPosition, out JBoundingBox box);
        return Bounds.FromMinMax(box.Min.ToWorld(), box.Max.ToWorld());
    }

    private Vector3 NearestOn(ColliderShape shape, Vector3 point)
    {
        SupportPrimitives.Point probe = SupportPrimitives.CreatePoint();
        bool isApart = NarrowPhase.Distance(probe, shape, JQuaternion.Identity, SolverRotation, point.ToSolver(), SolverPosition,
            out _, out JVector onShape, out _, out _);
        return isApart ? onShape.ToWorld() : point;
    }

    private static void SetLayers(ref int field, int value)
    {
        if (field != value)
        {
            field = value;
            LayerTable.MarkChanged();
        }
    }
}
