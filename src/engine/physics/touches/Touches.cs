/*
 * Keeps a table of the collider pairs that touch and turns the difference between two steps into
 * enter, stay and exit notices. Collect goes through the solver's contacts, then looks for
 * overlaps itself; Mark stamps each pair it is given with the current step, and pairs left with an
 * older stamp have ended. Tell then hands the sorted notices to the components on both sides.
 * Forget takes a collider's pairs out of the table at once. Ended touches wait in s_toFree until
 * no notice needs them, then serve again through s_free. The state is static and has no locks, so
 * calls must not overlap in time.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>Who touches whom, compared from step to step, and the notices that follow. Game code hears them when the step is over.</summary>
internal static class Touches
{
    private static readonly Dictionary<ulong, Touch> s_touches = [];
    private static readonly List<Notice> s_notices = [];
    /// <summary>
    /// Filled by Forget and told first at the next Tell. While it holds anything, Collect frees no
    /// touches.
    /// </summary>
    private static readonly List<Notice> s_lateExits = [];
    private static readonly List<ulong> s_ended = [];
    private static readonly Stack<Touch> s_free = new();
    /// <summary>
    /// Ended touches that a notice may still point to, so they keep their colliders until a later
    /// Collect.
    /// </summary>
    private static readonly List<Touch> s_toFree = [];
    /// <summary>
    /// Scratch for one tree query at a time. CollectStatics refills it only after the loop in
    /// CollectOverlaps is done with it.
    /// </summary>
    private static readonly List<IDynamicTreeProxy> s_near = new(64);
    private static readonly Collider[] s_tiles = new Collider[4];
    private static readonly List<Arbiter> s_rejected = [];
    /// <summary>
    /// Exits come first, then the rest by the Ids of A and B, so the order doesn't hang on the
    /// order of contacts or of the dictionary. The exit of pair (5, 9) goes before the enter of (1,
    /// 2). A pair has two notices in one step only when it changes kind, and those differ in rank,
    /// so the unstable sort can't swap them.
    /// </summary>
    private static readonly Comparison<Notice> s_order = static (x, y) =>
    {
        int byPhase = (x.Phase == Phase.Exit ? 0 : 1) - (y.Phase == Phase.Exit ? 0 : 1);
        int byFirst = byPhase != 0 ? byPhase : x.Touch.A.Id.CompareTo(y.Touch.A.Id);
        return byFirst != 0 ? byFirst : x.Touch.B.Id.CompareTo(y.Touch.B.Id);
    };

    private static int s_layerChanges;

    private enum Phase
    {
        Enter,
        Stay,
        Exit,
    }

    /// <summary>Ends contacts whose layers no longer meet: the solver would keep them as long as the shapes touch.</summary>
    public static void PartRejected()
    {
        // One sum stands for both counters. It shows a change as long as neither counter goes back
        // by what the other gains.
        int changes = SceneObject.LayerChanges + LayerTable.Changes;
        if (changes == s_layerChanges)
        {
            return;
        }

        s_layerChanges = changes;
        foreach (Body body in Simulation.Bodies)
        {
            foreach (Arbiter contact in body.Rigid!.Contacts)
            {
                ArbiterKey key = contact.Handle.Data.Key;
                Collider? a = OwnerOf(key.Key1);
                Collider? b = OwnerOf(key.Key2);
                if (a && b && !LayerTable.Meet(a, b))
                {
                    // Gathered first and removed after the loop, so that the body's contacts don't
                    // change while they are walked.
                    s_rejected.Add(contact);
                }
            }

            foreach (Arbiter contact in s_rejected)
            {
                Simulation.World.Remove(contact);
            }

            s_rejected.Clear();
        }
    }

    /// <summary>Compares what touches after this step with what did before.</summary>
    public static void Collect()
    {
        // Late exits are told after this: their touches must not serve a new pair before.
        if (s_lateExits.Count == 0)
        {
            foreach (Touch touch in s_toFree)
            {
                touch.LetGo();
                s_free.Push(touch);
            }

            s_toFree.Clear();
        }

        // Notices that were never told are dropped here, so their touches could be freed just
        // above. Late exits stay until Tell.
        s_notices.Clear();
        // Contacts go first: the first Mark of a step decides a pair's kind, and a later find of
        // the same pair leaves its points alone.
        CollectContacts();
        foreach (Body body in Simulation.Bodies)
        {
            foreach (Collider collider in body.Colliders)
            {
                if (collider.Shape is not null)
                {
                    CollectOverlaps(body, collider);
                }
            }
        }

        foreach ((ulong key, Touch touch) in s_touches)
        {
            if (touch.LastStep != Simulation.StepCount)
            {
                // An exit reports no points, no velocity and no impulse, not those of the last
                // step.
                touch.ClearPoints();
                s_notices.Add(new Notice(touch, Phase.Exit, touch.IsContact));
                s_ended.Add(key);
            }
        }

        foreach (ulong key in s_ended)
        {
            End(key);
        }

        s_ended.Clear();
        s_notices.Sort(s_order);
    }

    /// <summary>Delivers the notices. Handlers may move, switch off and destroy whatever they like.</summary>
    public static void Tell()
    {
        // Handlers can reach Forget, which appends to this list, so the loop counts by index. An
        // exit added during this loop is still told in it; one added during the next loop waits
        // for the next Tell.
        for (int i = 0; i < s_lateExits.Count; i++)
        {
            Tell(s_lateExits[i], isLate: true);
        }

        s_lateExits.Clear();
        for (int i = 0; i < s_notices.Count; i++)
        {
            Tell(s_notices[i], isLate: false);
        }

        s_notices.Clear();
    }

    /// <summary>A collider was switched off or got another shape: its pairs end without a word, unless a volume asked for one.</summary>
    public static void Forget(Collider collider, bool isSwitchedOff)
    {
        // Touch.Start and Touch.End keep this count, so a collider without pairs is spared the
        // walk through the whole table.
        if (collider.TouchCount == 0)
        {
            return;
        }

        foreach ((ulong key, Touch touch) in s_touches)
        {
            if (ReferenceEquals(touch.A, collider) || ReferenceEquals(touch.B, collider))
            {
                // Silences notices of this touch that are already queued for the current Tell.
                touch.IsForgotten = true;
                s_ended.Add(key);
                // After a mere change of shape there is no exit. The pair has left the table, so
                // if it still touches at the next Collect, it enters anew.
                if (isSwitchedOff && (touch.A.ExitsWhenSwitchedOff || touch.B.ExitsWhenSwitchedOff))
                {
                    touch.ClearPoints();
                    s_lateExits.Add(new Notice(touch, Phase.Exit, touch.IsContact));
                }
            }
        }

        foreach (ulong key in s_ended)
        {
            End(key);
        }

        s_ended.Clear();
    }

    /// <summary>
    /// Empties the table without telling anybody. The spare touches in s_free may stay, as LetGo
    /// has already dropped their colliders.
    /// </summary>
    public static void Reset()
    {
        s_touches.Clear();
        s_notices.Clear();
        s_lateExits.Clear();
        s_toFree.Clear();
    }

    /// <summary>
    /// The key must be in the table. The touch is parked, not reused, because its exit notice still
    /// needs A and B.
    /// </summary>
    private static void End(ulong key)
    {
        s_touches.Remove(key, out Touch? touch);
        touch!.End();
        s_toFree.Add(touch);
    }

    /// <summary>
    /// Solver contacts go by shape, touches by collider, so several contacts can lead to one touch.
    /// Their points then add up, to Contact.MostPoints at most.
    /// </summary>
    private static void CollectContacts()
    {
        foreach (ref ContactData contact in Simulation.World.RawData.Contacts)
        {
            Collider? first = OwnerOf(contact.Key.Key1);
            Collider? second = OwnerOf(contact.Key.Key2);
            if (!first || !second)
            {
                continue;
            }

            // A hard hit can throw the points apart again within its own step, and so does a quick slide; the higher bits still tell them.
            uint points = contact.UsageMask & ContactData.MaskContactAll;
            // The shift brings the higher bits down to where the masks for points 0 to 3 expect
            // them: a UsageMask of 0x30 has no low bits and becomes 3, points 0 and 1.
            points = points == 0 && (IsCarrying(contact) || WereStopped(contact)) ? (contact.UsageMask >> 4) & ContactData.MaskContactAll : points;
            if (points == 0)
            {
                continue;
            }

            Touch touch = Mark(first, second, isContact: true, isQuiet: false);

            // The solver's normals point from its first body to the second, ours from B to A.
            bool isFirstOfA = touch.A.Owner ? contact.Body1 == touch.A.Owner.Rigid!.Handle : touch.B.Owner && contact.Body1 != touch.B.Owner.Rigid!.Handle;
            // The first body is A's if its handle says so or, when A has no body, if it isn't B's.
            // Its normal then runs from A to B and must be turned. The normal of Contact0 serves
            // all four points.
            JVector normal = isFirstOfA ? -contact.Contact0.Normal : contact.Contact0.Normal;
            // RelativePosition1 is measured from the first body, whichever of A and B that is.
            JVector centre = contact.Body1.Data.Position;
            AddPoint(touch, points & ContactData.MaskContact0, contact.Contact0, centre, normal);
            AddPoint(touch, points & ContactData.MaskContact1, contact.Contact1, centre, normal);
            AddPoint(touch, points & ContactData.MaskContact2, contact.Contact2, centre, normal);
            AddPoint(touch, points & ContactData.MaskContact3, contact.Contact3, centre, normal);
            // Mark cleared the velocity, so this runs for the pair's first contact in the step and
            // is skipped for further ones once a velocity is set.
            if (touch.RelativeVelocity == default)
            {
                EstimateImpulse(touch, normal.ToWorld());
            }
        }
    }

    /// <summary>One rests on the other, however fast it goes along it.</summary>
    private static bool IsCarrying(in ContactData contact) =>
        contact.Contact0.Impulse > 0 || contact.Contact1.Impulse > 0 || contact.Contact2.Impulse > 0 || contact.Contact3.Impulse > 0;

    /// <summary>They came towards each other, and now don't: a hit, not a near miss that the solver foresaw.</summary>
    private static bool WereStopped(in ContactData contact)
    {
        // Metres per second of change in relative velocity, in any direction. A body that came at
        // 5 and now rests gives 5, a hit; a near miss that nothing slowed gives 0. A side without
        // a body counts as standing still.
        const float SlowestHit = 1;
        Body? first = OwnerOf(contact.Key.Key1)?.Owner;
        Body? second = OwnerOf(contact.Key.Key2)?.Owner;
        Vector3 before = (first ? first.VelocityBefore : default) - (second ? second.VelocityBefore : default);
        Vector3 after = (first ? first.Velocity : default) - (second ? second.Velocity : default);
        return (before - after).Length() > SlowestHit;
    }

    private static void AddPoint(Touch touch, uint isUsed, in ContactData.Contact point, in JVector centre, in JVector normal)
    {
        if (isUsed != 0)
        {
            touch.AddPoint((centre + point.RelativePosition1).ToWorld(), normal.ToWorld());
        }
    }

    /// <summary>From both masses and the speed of approach: the solver's own figure covers only the rest that is left to hold.</summary>
    private static void EstimateImpulse(Touch touch, Vector3 normal)
    {
        Body? a = touch.A.Owner;
        Body? b = touch.B.Owner;
        touch.RelativeVelocity = (b ? b.VelocityBefore : default) - (a ? a.VelocityBefore : default);
        float inverseMass = InverseMass(a) + InverseMass(b);
        float approach = Vector3.Dot(touch.RelativeVelocity, normal);
        // The impulse that just stops the approach. If B has 1000 kg and comes at 2 m/s towards an
        // A without a body, that is 2 / 0.001 = 2000 N·s on A, along the normal. It is zero when
        // they move apart or neither can be pushed.
        touch.Impulse = approach > 0 && inverseMass > 0 ? normal * (approach / inverseMass) : default;
    }

    /// <summary>
    /// Zero stands for endless mass: no body, or a kinematic one that no hit moves.
    /// </summary>
    private static float InverseMass(Body? body) => body && !body.IsKinematic ? 1 / body.Mass : 0;

    /// <summary>
    /// Looks from a body's collider, solid or trigger, for triggers nearby. Two triggers on
    /// different bodies find each other twice, and Mark merges that into one touch. The tree
    /// compares only boxes, so NarrowPhase decides last, after the cheaper tests.
    /// </summary>
    private static void CollectOverlaps(Body body, Collider collider)
    {
        ColliderShape shape = collider.Shape!;
        JBoundingBox box = collider.Trigger is { } trigger ? trigger.WorldBoundingBox : shape.WorldBoundingBox;
        JVector position = collider.SolverPosition;
        JQuaternion rotation = collider.SolverRotation;
        ProxySink sink = new(s_near);
        s_near.Clear();
        Simulation.Triggers.Query(ref sink, box);
        foreach (IDynamicTreeProxy proxy in s_near)
        {
            TriggerProxy other = (TriggerProxy)proxy;
            if (!ReferenceEquals(other.Collider.Owner, body) && LayerTable.Meet(other.Collider, collider)
                && NarrowPhase.Overlap(shape, other.Shape, rotation, other.Rotation, position, other.Position))
            {
                Mark(collider, other.Collider, isContact: false, isQuiet: false);
            }
        }

        // Solids that stand still come to nobody: triggers on bodies, and kinematic bodies that want to know, look for them.
        if (collider.IsTrigger || (body.IsKinematic && body.ReportsStaticContacts))
        {
            CollectStatics(collider, shape, box, position, rotation);
        }
    }

    /// <summary>
    /// For a solid collider these are contacts without points, velocity or impulse, unless
    /// CollectContacts has marked the pair in this step already.
    /// </summary>
    private static void CollectStatics(Collider collider, ColliderShape shape, in JBoundingBox box, in JVector position, in JQuaternion rotation)
    {
        bool isContact = !collider.IsTrigger;
        ProxySink sink = new(s_near);
        s_near.Clear();
        Simulation.World.DynamicTree.Query(ref sink, box);
        foreach (IDynamicTreeProxy proxy in s_near)
        {
            if (proxy is GroundField ground)
            {
                int count = ground.FindOverlaps(shape, rotation, position, box, collider, ~0, s_tiles);
                for (int i = 0; i < count; i++)
                {
                    // The ground is one proxy in the tree, but each tile found is a pair of its
                    // own. Quiet for solids: they hear enter and exit, while triggers also hear
                    // every stay.
                    Mark(collider, s_tiles[i], isContact, isQuiet: isContact);
                }
            }
            else if (proxy is ISolidShape { Collider: var other } && !other.Owner && LayerTable.Meet(collider, other)
                && (proxy is MeshSolid mesh
                    ? mesh.Overlaps(shape, rotation, position, box)
                    : NarrowPhase.Overlap(shape, (RigidBodyShape)proxy, rotation, other.SolverRotation, position, other.SolverPosition)))
            {
                Mark(collider, other, isContact, isQuiet: isContact);
            }
        }
    }

    /// <summary>Pairs go by the two colliders alone, so that a change of layer or of solid to trigger inside a notice is no new meeting.</summary>
    private static Touch Mark(Collider first, Collider second, bool isContact, bool isQuiet)
    {
        (Collider a, Collider b) = first.Id < second.Id ? (first, second) : (second, first);
        // The lower Id fills the upper half: 3 and 7, in either order, give 3 * 2^32 + 7. The uint
        // casts keep a negative Id from spilling into the other half. The ref points into the
        // dictionary, so nothing may be added or removed while it is in use.
        ref Touch? touch = ref CollectionsMarshal.GetValueRefOrAddDefault(s_touches, ((ulong)(uint)a.Id << 32) | (uint)b.Id, out bool isKnown);
        if (isKnown && touch!.LastStep == Simulation.StepCount)
        {
            return touch;
        }

        Phase phase = Phase.Stay;
        if (!isKnown)
        {
            // Written through the ref, which puts the touch into the table.
            touch = s_free.TryPop(out Touch? used) ? used : new Touch();
            touch.Start(a, b);
            phase = Phase.Enter;
        }
        else if (touch!.IsContact != isContact)
        {
            // What was a bump is now a volume, or the other way round: its listeners are others.
            s_notices.Add(new Notice(touch, Phase.Exit, touch.IsContact));
            phase = Phase.Enter;
        }

        touch!.LastStep = Simulation.StepCount;
        touch.IsContact = isContact;
        touch.IsQuiet = isQuiet;
        // Last step's points go before the caller adds new ones.
        touch.ClearPoints();
        if (phase != Phase.Stay || !isQuiet)
        {
            s_notices.Add(new Notice(touch, phase, isContact));
        }

        return touch;
    }

    /// <summary>
    /// Null when no collider is known for the shape; callers must skip such contacts.
    /// </summary>
    private static Collider? OwnerOf(ulong shapeId) =>
        Simulation.ShapeOwners.TryGetValue(shapeId, out Collider? owner) ? owner : Simulation.Ground.Owner(shapeId);

    private static void Tell(in Notice notice, bool isLate)
    {
        Touch touch = notice.Touch;
        TellSide(notice, touch.A, touch.B, isLate);
        TellSide(notice, touch.B, touch.A, isLate);
    }

    private static void TellSide(in Notice notice, Collider own, Collider other, bool isLate)
    {
        if (!IsDue(notice, own, other, isLate))
        {
            return;
        }

        Body? body = own.AttachedBody;
        SceneObject? bodyObject = body ? body.SceneObject : null;
        if (notice.IsContact)
        {
            // A contact is told once per side: to the body's object, or to the collider's own when
            // there is no body.
            Call(bodyObject ? bodyObject : own.SceneObject, notice, own, other);
            return;
        }

        Call(own.SceneObject, notice, own, other);
        // A trigger notice also goes to the body's object if that is another one. The check is
        // repeated because the first call may have switched a partner off.
        if (bodyObject && !ReferenceEquals(bodyObject, own.SceneObject) && IsDue(notice, own, other, isLate))
        {
            Call(bodyObject, notice, own, other);
        }
    }

    /// <summary>Whoever was told before may have switched a partner off. Late exits are told about just such colliders.</summary>
    private static bool IsDue(in Notice notice, Collider own, Collider other, bool isLate) =>
        isLate ? own && other : !notice.Touch.IsForgotten && own.IsActiveAndEnabled && other.IsActiveAndEnabled;

    private static void Call(SceneObject listener, in Notice notice, Collider own, Collider other)
    {
        IReadOnlyList<Component> components = listener.Components;
        // By index, with a fresh count each time, as a handler may change the components.
        for (int i = 0; i < components.Count; i++)
        {
            Component component = components[i];
            if (!component.HasBeenCreated || !Listens(component.Class, notice))
            {
                continue;
            }

            // SPEED: no closure; this runs for every touch in every step.
            try
            {
                Call(component, notice, own, other);
            }
            catch (Exception error)
            {
                // One failing handler doesn't keep the others from being told.
                Log.Exception(error, component);
            }
        }
    }

    /// <summary>
    /// Must match the cases in Call below. Asking first spares building a Contact for components
    /// that don't listen.
    /// </summary>
    private static bool Listens(ComponentClass type, in Notice notice) => notice.Phase switch
    {
        Phase.Enter => notice.IsContact ? type.HasContactEntered : type.HasTriggerEntered,
        Phase.Stay => notice.IsContact ? type.HasContactStayed : type.HasTriggerStayed,
        _ => notice.IsContact ? type.HasContactExited : type.HasTriggerExited,
    };

    private static void Call(Component component, in Notice notice, Collider own, Collider other)
    {
        switch (notice.Phase, notice.IsContact)
        {
            case (Phase.Enter, true):
                component.CallContactEntered(notice.Touch.SeenFrom(own));
                break;
            case (Phase.Stay, true):
                component.CallContactStayed(notice.Touch.SeenFrom(own));
                break;
            case (_, true):
                component.CallContactExited(notice.Touch.SeenFrom(own));
                break;
            case (Phase.Enter, false):
                component.CallTriggerEntered(other);
                break;
            case (Phase.Stay, false):
                component.CallTriggerStayed(other);
                break;
            default:
                component.CallTriggerExited(other);
                break;
        }
    }

    /// <summary>
    /// Holds its own IsContact because Mark may change the touch's kind right after queueing the
    /// exit for the old one.
    /// </summary>
    private readonly record struct Notice(Touch Touch, Phase Phase, bool IsContact);
}
