using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>The solver's world, and the order of things in a step.</summary>
internal static class Simulation
{
    public const int Substeps = 2;

    /// <summary>Of the ground, and of bodies that don't say otherwise.</summary>
    public const float Friction = 0.3f;

    static Simulation()
    {
        (World, Ground) = Create();
        FrameLoop.AddHook(FramePhase.StepBegin, BeginStep, -1000);
        FrameLoop.AddHook(FramePhase.StepSolve, Step);
        FrameLoop.AddHook(FramePhase.StepNotices, Touches.Tell);
        FrameLoop.AddHook(FramePhase.FrameBegin, ShowBetweenSteps, -1000);
        FrameLoop.Resetting += Reset;
    }

    public static World World { get; private set; }

    public static GroundField Ground { get; private set; }

    /// <summary>Triggers, which the solver must not know.</summary>
    public static DynamicTree Triggers { get; private set; } = new(static (_, _) => false);

    /// <summary>Running bodies, parents before what hangs below them.</summary>
    public static List<Body> Bodies { get; } = [];

    public static Dictionary<ulong, Collider> ShapeOwners { get; } = [];

    /// <summary>Nodes that may have moved since the last look.</summary>
    public static List<PhysicsNode> Moved { get; } = [];

    public static List<BodyPart> ToPlace { get; } = [];

    /// <summary>How far the frame lies between the last two steps, 0 to 1.</summary>
    public static float FrameBlend { get; private set; } = 1;

    public static long StepCount { get; private set; }

    /// <summary>Takes over what game code did to nodes and components since. Cheap when that was nothing; every query begins with it.</summary>
    public static void Sync()
    {
        if (Moved.Count > 0)
        {
            for (int i = 0; i < Moved.Count; i++)
            {
                Guard.Run(Moved[i], static node => node.Follow());
            }

            Moved.Clear();
        }

        if (ToPlace.Count > 0)
        {
            for (int i = 0; i < ToPlace.Count; i++)
            {
                Guard.Run(ToPlace[i], static part => part.PlaceIfQueued());
            }

            ToPlace.Clear();
        }
    }

    public static RigidBody CreateRigid(MotionType motion, Vector3 position, Quaternion rotation)
    {
        RigidBody rigid = World.CreateRigidBody();
        rigid.AffectedByGravity = false;

        // The rougher of two decides, so what stands still leaves it to what runs into it.
        rigid.Friction = motion == MotionType.Static ? 0 : Friction;
        rigid.Damping = (0, 0);
        rigid.MotionType = motion;
        rigid.Orientation = rotation.ToSolver();
        rigid.Position = position.ToSolver();
        return rigid;
    }

    public static void RemoveRigid(RigidBody rigid)
    {
        WakeNeighbours(rigid);
        World.Remove(rigid);
    }

    /// <summary>What leaned on a body that goes away would sleep on in the air.</summary>
    public static void WakeNeighbours(RigidBody rigid)
    {
        foreach (Arbiter contact in rigid.Contacts)
        {
            RigidBody other = ReferenceEquals(contact.Body1, rigid) ? contact.Body2 : contact.Body1;
            if (other.MotionType == MotionType.Dynamic)
            {
                other.SetActivationState(true);
            }
        }
    }

    /// <summary>Inside a step nodes tell the true pose.</summary>
    private static void BeginStep()
    {
        Sync();
        foreach (Body body in Bodies)
        {
            body.ShowTruth();
        }
    }

    private static void Step()
    {
        Sync();
        StepCount++;
        Touches.PartRejected();
        float seconds = Clock.FixedStep;
        foreach (Body body in Bodies)
        {
            body.BeginStep(seconds);
        }

        // One thread: the same inputs must give the same drive, and 20 cars gain nothing from more.
        World.Step(seconds, false);
        MeshSolid.ReadyWanted();
        foreach (Body body in Bodies)
        {
            body.ClearForces();
        }

        // Wheels already push what they stand on for the next step.
        foreach (Body body in Bodies)
        {
            body.EndStep(seconds);
        }

        foreach (Body body in Bodies)
        {
            body.ShowTruth();
        }

        Sync();
        Touches.Collect();
    }

    private static void ShowBetweenSteps()
    {
        Sync();
        FrameBlend = Math.Clamp((float)((Clock.FrameTime - Clock.StepTime) / Clock.FixedStep), 0, 1);
        foreach (Body body in Bodies)
        {
            body.ShowBetweenSteps(FrameBlend);
        }
    }

    private static (World, GroundField) Create()
    {
        World world = new()
        {
            SubstepCount = Substeps,
            SolveMode = SolveMode.Deterministic,
            BroadPhaseFilter = new PairFilter(),
            NarrowPhaseFilter = new HitFilter(),
        };
        world.PreSubStep += static step =>
        {
            foreach (Body body in Bodies)
            {
                body.ApplyForces(step.SubstepDt);
            }
        };
        return (world, new GroundField(world));
    }

    /// <summary>All objects are gone by now.</summary>
    private static void Reset()
    {
        World.Dispose();
        Bodies.Clear();
        ShapeOwners.Clear();
        Moved.Clear();
        ToPlace.Clear();
        Triggers = new DynamicTree(static (_, _) => false);
        Touches.Reset();
        NumberGuard.Reset();
        StepCount = 0;
        FrameBlend = 1;
        (World, Ground) = Create();
    }

    /// <summary>Asked by the solver for each pair of shapes that come close.</summary>
    private sealed class PairFilter : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
        {
            if ((a as MeshSolid ?? b as MeshSolid) is { } mesh)
            {
                if ((a as ColliderShape ?? b as ColliderShape) is { RigidBody.MotionType: MotionType.Dynamic, IsSkirt: false } near && LayerTable.Meet(near.Collider, mesh.Collider))
                {
                    mesh.Expect(near);
                }

                return false;
            }

            if (a is ISolidShape first && b is ISolidShape second)
            {
                return LayerTable.Meet(first.Collider, second.Collider) && IsFor(second, first) && IsFor(first, second);
            }

            // One of them is the ground, which works out its contacts itself.
            if ((a as ColliderShape ?? b as ColliderShape) is { RigidBody.MotionType: MotionType.Dynamic, IsSkirt: false } shape)
            {
                Ground.Collide(shape, shape.Collider);
            }

            return false;
        }

        /// <summary>A hull with a skirt meets each other body with one of the two.</summary>
        private static bool IsFor(ISolidShape other, ISolidShape shape) =>
            shape.Collider.SkirtShape is not { } skirt || ReferenceEquals(shape, skirt) == PushesSideways(other);
    }

    /// <summary>Asked by the solver for each pair of shapes that touch.</summary>
    private sealed class HitFilter : INarrowPhaseFilter
    {
        /// <summary>Share of the push that must be level. With less, one body lies on the other.</summary>
        private const float LeastLevel = 0.35f;

        private readonly TriangleEdgeCollisionFilter _edges = new();

        public bool Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
        {
            if (!_edges.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration))
            {
                return false;
            }

            if (PushesSideways(shapeA) && PushesSideways(shapeB))
            {
                JVector level = new(normal.X, 0, normal.Z);
                float share = level.Length();
                normal = share > LeastLevel ? level * (1 / share) : normal;
            }

            return true;
        }
    }

    private static bool PushesSideways(object shape) => shape is ISolidShape { Collider.AttachedBody.PushesSideways: true };
}
