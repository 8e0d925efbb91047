/*
 * Tests rigid bodies against numbers that can be worked out by hand: how nodes and bodies follow
 * each other, how pushes, mass and inertia act, and how collisions, sleep, cloning, content and
 * bad input turn out. Helpers from PhysicsTest build the ground, walls and falling boxes and run
 * steps, and Floating below makes a unit box without gravity, so that a test alone decides what
 * moves it. The expected values rest on a step of 0.02 seconds and a mass of 10 kg for that box.
 * Tests that call RunFrame themselves look at what happens between two steps.
 */
using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class BodyTests : PhysicsTest
{
    /// <summary>
    /// 90 degrees about the upright axis, so its Y part is the sine of 45 degrees, about 0.707.
    /// </summary>
    private static readonly Quaternion s_quarterTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);

    [Fact]
    public void Frames_show_a_moving_body_between_its_last_two_steps()
    {
        Body body = Floating();
        body.Velocity = new Vector3(10, 0, 0);
        List<float> shown = [];
        List<float> inStep = [];
        // The probe runs before the body is moved in that step, so entry n holds the place after n
        // steps, and entry 0 the start.
        body.SceneObject.AddComponent<StepProbe>().Probe = () => inStep.Add(body.Transform.Position.X);
        for (int i = 0; i < 40; i++)
        {
            // Shorter than a step on purpose: some frames run no step and must still move the node
            // by 10 * 0.008 = 0.08.
            FrameLoop.RunFrame(0.008);
            shown.Add(body.Transform.Position.X);
        }

        // From the third step on each frame brings the node on by the same way.
        for (int i = 10; i < 40; i++)
        {
            Assert.Equal(0.08f, shown[i] - shown[i - 1], 0.0005f);
        }

        // Inside a step it tells the truth: whole steps from where it began.
        Assert.Equal(0.2f * 7, inStep[7], 0.0005f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_teleport_moves_node_and_body_at_once_and_leaves_no_smear(bool byNode)
    {
        Body body = Floating();
        // Stands halfway between the start and the place of the teleport, so a body swept there
        // instead of being put there would hit it and the listener would hear of it.
        Box("wall", new Vector3(50, 0, 0), Vector3.One);
        body.SceneObject.AddComponent<Listener>();
        Listener.Heard.Clear();
        body.Velocity = new Vector3(10, 0, 0);
        // Runs one step and leaves 0.01 seconds over, so the node is shown between two poses when
        // the teleport comes.
        FrameLoop.RunFrame(0.03);
        Vector3 place = new(100, 5, 0);
        if (byNode)
        {
            body.Transform.SetPose(place, s_quarterTurn);
        }
        else
        {
            body.SetPose(place, s_quarterTurn);
        }

        Assert.Equal(place, body.Position);
        Assert.Equal(place, body.Transform.Position);
        // No step has run since the teleport, so this ray shows that the collision shape has moved
        // as well.
        Assert.True(PhysicsWorld.Raycast(place + new Vector3(0, 5, 0), -Vector3.UnitY, out RayHit hit));
        Assert.Equal(body, hit.Body);
        Assert.Equal(10, body.Velocity.X);
        FrameLoop.RunFrame(0.015);
        // A blend that still began at the old pose would show the node somewhere between 0 and
        // 100. At 10 m/s one step adds at most 0.2.
        Assert.InRange(body.Transform.Position.X, 100, 100.2f);
        Assert.Equal("", Listener.Told());
    }

    [Fact]
    public void Turning_the_node_between_steps_does_not_throw_the_body_back()
    {
        Body body = Floating();
        body.Velocity = new Vector3(10, 0, 0);
        for (int i = 0; i < 100; i++)
        {
            FrameLoop.RunFrame(0.01);
            // The node shows a blended position that lags behind the body. Writing only the
            // rotation must not carry that position back into the body, or it would lose way on
            // each frame and miss the 10 m after one second.
            body.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.01f);
        }

        Assert.Equal(10, body.Position.X, 0.01f);
    }

    [Fact]
    public void A_kinematic_body_is_carried_by_the_next_step_and_pushes()
    {
        Body pusher = Floating();
        pusher.IsKinematic = true;
        Body crate = Floating(new Vector3(1.5f, 0, 0));
        for (int i = 0; i < 50; i++)
        {
            pusher.MovePosition(new Vector3(i * 0.04f, 0, 0));
            Steps(1);
        }

        // The last target is 49 * 0.04 = 1.96. Both boxes reach 0.5 from their centres, so the
        // crate has to end about 1 m further on, near 2.96.
        Assert.Equal(1.96f, pusher.Position.X, 0.0001f);
        Assert.True(crate.Position.X > 2.9f);
        // With no new target the pusher has to stop, and the node must catch up with the body.
        Steps(5);
        Assert.Equal(1.96f, pusher.Transform.Position.X, 0.001f);
        Assert.Equal(default, pusher.Velocity);
    }

    [Fact]
    public void A_dynamic_body_is_put_in_place_by_the_next_step_and_keeps_its_speed()
    {
        Body body = Floating();
        body.Velocity = new Vector3(0, 0, 5);
        body.MovePosition(new Vector3(0, 2, 0));
        body.MoveRotation(s_quarterTurn);
        // MovePosition only notes the target for the next step. The position setter, in contrast,
        // acts at once.
        Assert.Equal(default, body.Position);
        Steps(1);
        // First put at y = 2, then carried on by its speed for the step: 5 * 0.02 = 0.1 along z.
        Assert.Equal(new Vector3(0, 2, 0.1f), body.Position, static (a, b) => Vector3.Distance(a, b) < 0.001f);
        Assert.Equal(s_quarterTurn.Y, body.Rotation.Y, 0.001f);
        Assert.Equal(5, body.Velocity.Z, 0.001f);
    }

    /// <summary>
    /// With 10 as the push, Acceleration leaves out the mass (10 * 0.02 = 0.2), Impulse leaves out
    /// the time (10 / 10 = 1) and VelocityChange leaves out both.
    /// </summary>
    [Theory]
    [InlineData(ForceMode.Force, 0.02f)]            // 10 N on 10 kg for one step
    [InlineData(ForceMode.Acceleration, 0.2f)]
    [InlineData(ForceMode.Impulse, 1)]
    [InlineData(ForceMode.VelocityChange, 10)]
    public void Pushes_act_in_the_step_they_are_given_for(ForceMode mode, float expected)
    {
        Body body = Floating();
        body.AddForce(new Vector3(10, 0, 0), mode);
        Steps(1);
        Assert.Equal(expected, body.Velocity.X, 0.0001f);
        // A second step without a new push must add nothing: a force is used up by the step it was
        // given for.
        Steps(1);
        Assert.Equal(expected, body.Velocity.X, 0.0001f);

        // Off the centre the same push turns the body as well, by the same rule.
        body.Velocity = default;
        body.AddForceAtPosition(new Vector3(10, 0, 0), body.Position + Vector3.UnitZ, mode);
        Steps(1);
        Assert.Equal(expected, body.Velocity.X, 0.0001f);
        // A solid cube with sides of 1 has an inertia of mass / 6. The lever is 1 m, so the
        // impulse, expected * 10, is also the turning impulse. For Force that gives 0.02 * 10 /
        // 1.667 = 0.12.
        float inertia = 10 / 6f;
        Assert.Equal(expected * 10 / inertia, body.AngularVelocity.Y, expected * 0.01f);
    }

    [Fact]
    public void Angular_acceleration_ignores_the_inertia_and_spins_have_no_low_cap()
    {
        Body body = Floating();
        body.AngularDrag = 0;
        // The long box is much harder to turn about y than a cube, so the result would fall far
        // short of 20 if the inertia counted.
        body.GetComponent<BoxCollider>()!.Size = new Vector3(1, 1, 8);
        for (int i = 0; i < 100; i++)
        {
            body.AddTorque(new Vector3(0, 10, 0), ForceMode.Acceleration);
            Steps(1);
        }

        // 100 steps of 0.02 seconds at 10 rad/s² make 20 rad/s, with the drag switched off above.
        Assert.Equal(20, body.AngularVelocity.Y, 0.01f);
    }

    [Fact]
    public void The_body_turns_about_its_centre_of_mass()
    {
        Body body = Floating();
        body.CentreOfMass = new Vector3(0, 0, 2);
        body.AngularVelocity = new Vector3(0, 1, 0);
        body.AngularDrag = 0;
        Vector3 centre = body.WorldCentreOfMass;
        Steps(50);
        // The centre stays put while the body's origin circles it at a distance of 2. At 1 rad/s
        // that origin moves at 2 m/s.
        Assert.Equal(centre, body.WorldCentreOfMass, static (a, b) => Vector3.Distance(a, b) < 0.001f);
        Assert.Equal(2, Vector3.Distance(centre, body.Position), 0.001f);
        Assert.Equal(2, body.PointVelocity(body.Position).Length(), 0.001f);
    }

    [Fact]
    public void Colliders_added_later_have_no_weight_until_the_inertia_is_reset()
    {
        Body body = Floating();
        Steps(1);
        // An impulse of 10 on the cube's inertia of 10 / 6 gives 6.
        Assert.Equal(6, Spin(), 0.01f);
        SceneObject extra = new("extra");
        extra.Transform.SetParent(body.Transform, keepWorldPose: false);
        extra.Transform.LocalPosition = new Vector3(3, 0, 0);
        extra.AddComponent<BoxCollider>();
        Assert.Equal(6, Spin(), 0.01f);
        // The extra box already belongs to the body, but neither the inertia nor the centre takes
        // note of it yet.
        Assert.Equal(default, body.CentreOfMass);
        body.ResetInertia();
        // The same 10 kg are now spread over two equal boxes with centres 3 m apart. Their common
        // centre lies at 1.5, and the inertia grows to about 24, so the impulse gives about 0.4.
        Assert.InRange(Spin(), 0.1f, 1);
        Assert.Equal(1.5f, body.CentreOfMass.X, 0.001f);

        float Spin()
        {
            // The spin is cleared first, so each call measures one impulse alone. It is read
            // without a step, as an impulse acts at once.
            body.AngularVelocity = default;
            body.AddTorque(new Vector3(0, 10, 0), ForceMode.Impulse);
            return body.AngularVelocity.Y;
        }
    }

    [Fact]
    public void A_deactivated_object_leaves_physics_and_comes_back_where_it_was_put()
    {
        Body body = Floating();
        SceneObject part = new("part");
        part.Transform.SetParent(body.Transform, keepWorldPose: false);
        part.Transform.LocalPosition = new Vector3(0, 0, 3);
        part.AddComponent<BoxCollider>();
        Steps(1);
        Assert.True(Sees(new Vector3(0, 0, 3)));
        body.Velocity = new Vector3(5, 0, 0);
        body.SceneObject.SetActive(false);
        Assert.False(Sees(default));
        Assert.False(Sees(new Vector3(0, 0, 3)));
        // Moved while it is out of physics, so the body has to take its pose from the node when it
        // comes back.
        body.Transform.Position = new Vector3(20, 0, 0);
        Steps(1);
        body.SceneObject.SetActive(true);
        Assert.False(Sees(default));
        Assert.True(Sees(new Vector3(20, 0, 3)));
        Steps(10);
        // The speed from before is gone. Had it survived, ten steps at 5 m/s would have brought
        // the body to x = 21.
        Assert.Equal(new Vector3(20, 0, 0), body.Position);
        Assert.Equal(body, part.GetComponent<Collider>()!.AttachedBody);
    }

    [Fact]
    public void A_body_weighs_the_same_from_the_start_and_after_it_was_switched_off()
    {
        Body body = Floating();
        // Set before the first step, so the centre of mass must follow the collider without a call
        // to ResetInertia.
        body.GetComponent<BoxCollider>()!.Centre = new Vector3(0, 1, 0);
        AssertWeight();
        Steps(1);
        body.SceneObject.SetActive(false);
        Steps(1);
        body.SceneObject.SetActive(true);
        AssertWeight();

        // As tuning does after a car came back.
        body.CentreOfMass = new Vector3(0, 1, 0);
        AssertWeight();

        void AssertWeight()
        {
            Assert.Equal(new Vector3(0, 1, 0), body.CentreOfMass);
            body.AngularVelocity = default;
            body.AddTorque(new Vector3(0, 10, 0), ForceMode.Impulse);
            // The box was shifted along the axis of the spin, which leaves the inertia about that
            // axis at 10 / 6 and the answer at 6.
            Assert.Equal(6, body.AngularVelocity.Y, 0.001f);
        }
    }

    [Fact]
    public void A_loose_wheel_gets_and_loses_a_body_of_its_own()
    {
        Body car = Floating();
        BoxCollider wheel = Box("wheel", new Vector3(2, 0, 0), Vector3.One);
        wheel.Transform.SetParent(car.Transform);
        Assert.Equal(car, wheel.AttachedBody);
        // The nearest body upwards owns a collider, so a body on the wheel itself takes it from
        // the car.
        Body loose = wheel.SceneObject.AddComponent<Body>();
        Assert.Equal(loose, wheel.AttachedBody);
        Steps(50);
        Assert.True(loose.Position.Y < -4);
        Assert.Equal(default, car.Position);
        // Without its own body the wheel's collider goes back to the car, at the place to which it
        // has fallen. The ray below looks for it there.
        EngineObject.DestroyNow(loose);
        Assert.Equal(car, wheel.AttachedBody);
        Assert.True(PhysicsWorld.Raycast(wheel.Transform.Position + new Vector3(0, 5, 0), -Vector3.UnitY, out RayHit hit));
        Assert.Equal(car, hit.Body);
    }

    [Fact]
    public void A_body_below_a_moving_one_goes_its_own_way_but_a_kinematic_one_rides_along()
    {
        Body car = Floating();
        Body free = Floating(new Vector3(0, 5, 0));
        Body rider = Floating(new Vector3(0, -5, 0));
        rider.IsKinematic = true;
        // The parent changes only the tree here. A dynamic body must keep its own world pose, even
        // though its node hangs below one that moves.
        free.Transform.SetParent(car.Transform);
        rider.Transform.SetParent(car.Transform);
        car.Velocity = new Vector3(10, 0, 0);
        Steps(51);
        Assert.Equal(0, free.Position.X, 0.001f);
        Assert.Equal(0, free.Transform.Position.X, 0.001f);
        // The car covers 51 * 0.2 = 10.2 m. The tolerance leaves room for a rider that is one step
        // behind.
        Assert.Equal(10, rider.Position.X, 0.3f);
    }

    [Fact]
    public void What_is_left_alone_falls_asleep_and_wakes_when_its_ground_goes()
    {
        GroundCollider ground = Ground();
        Body pin = Falling("pin", new Vector3(50, 0.5f, 50), Vector3.One);
        Steps(200);
        Assert.True(pin.IsAsleep);
        // The version changes when the node is written to, so an equal number after ten steps
        // shows that a sleeping body leaves its node alone.
        int version = pin.Transform.Version;
        Steps(10);
        Assert.Equal(version, pin.Transform.Version);
        // Nothing touches the pin itself, so the loss of its ground alone has to wake it.
        ground.Enabled = false;
        Steps(50);
        Assert.True(pin.Position.Y < -1);
    }

    /// <summary>
    /// At 70 m/s a body covers 1.4 m in a step, more than the wall's thickness of 1 m, so checking
    /// only the end of each step could miss the wall.
    /// </summary>
    [Theory]
    [InlineData(70, 0)]     // a car at full speed into a wall
    [InlineData(0, -60)]    // a long fall
    [InlineData(50, -50)]
    public void Fast_bodies_pass_through_nothing(float sideways, float down)
    {
        Ground();
        Box("wall", new Vector3(70, 25, 50), new Vector3(1, 60, 60));
        Body crate = Falling("crate", new Vector3(50.3f, 20, 50), new Vector3(1.8f, 0.8f, 4.2f));
        crate.Velocity = new Vector3(sideways, down, 0);
        Steps(200);
        // The near face of the wall is at 70 - 0.5 = 69.5, and the crate's centre may not get past
        // it. Below, 0.3 is a little less than half the crate's height.
        Assert.InRange(crate.Position.X, 40, 69.5f);
        Assert.InRange(crate.Position.Y, 0.3f, 3);
    }

    [Fact]
    public void A_body_put_into_a_wall_hits_it_in_the_next_step()
    {
        Listener.Heard.Clear();
        Box("wall", new Vector3(50, 0, 0), Vector3.One * 4);
        Body body = Floating();
        body.SceneObject.AddComponent<Listener>();
        // Lets the body live through some steps away from the wall first, so that the hit can only
        // come from the new position.
        Steps(3);
        // The wall reaches from 48 to 52, which puts the body's centre right on its face and half
        // of the body inside.
        body.Position = new Vector3(48, 0, 0);
        Steps(1);
        Assert.Equal("body hits wall", Listener.Told());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]    // mirrored, as content turns buildings round
    public void A_crate_slides_over_the_seams_of_a_mesh_without_a_bump(float scale)
    {
        const int side = 11;
        Vertex[] corners = new Vertex[side * side];
        List<uint> indices = [];
        for (uint i = 0; i < corners.Length; i++)
        {
            uint x = i % side;
            uint z = i / side;
            corners[i].Position = new Vector3(x, 0, z) * 5;
            // The last column and the last row start no square. Elsewhere corner i gives two
            // triangles: for i = 0 they are 0, 11, 1 and 1, 11, 12.
            if (x + 1 < side && z + 1 < side)
            {
                indices.AddRange([i, i + side, i + 1, i + 1, i + side, i + side + 1]);
            }
        }

        MeshCollider bridge = new SceneObject("bridge").AddComponent<MeshCollider>();
        bridge.Mesh = new Mesh(corners, indices.ToArray());
        // A scale of -1 turns the winding of the triangles round, yet their upper side must still
        // carry the crate and stop the ray.
        bridge.Transform.LocalScale = new Vector3(scale, 1, 1);
        Body crate = Falling("crate", new Vector3(3 * scale, 0.5f, 24), Vector3.One);
        crate.Velocity = new Vector3(20 * scale, 0, 0);
        float highest = 0;
        for (int i = 0; i < 80; i++)
        {
            Steps(1);
            highest = MathF.Max(highest, crate.Position.Y);
        }

        // The crate rests with its centre at 0.5, so 0.52 allows hardly any hop at the edges
        // between triangles.
        Assert.InRange(highest, 0.45f, 0.52f);
        // Multiplied by the scale, both directions give the same range. Getting past 25 means that
        // the crate has crossed the seams at 5, 10, 15 and 20.
        Assert.InRange(crate.Position.X * scale, 25, 40);
        Assert.True(PhysicsWorld.Raycast(new Vector3(12 * scale, 5, 12), -Vector3.UnitY, out RayHit hit));
        Assert.Equal(bridge, hit.Collider);
    }

    [Fact]
    public void A_copied_car_stands_like_the_first()
    {
        Ground();
        PlainCar car = PlainCar.Create(new Vector3(100, PlainCar.RestHeight, 100));
        PlainCar copy = SceneObject.Instantiate(car);
        // The clone starts in the same place as the first car, so it is moved 10 m aside before
        // any step can push the two apart.
        copy.Body.Position = new Vector3(110, PlainCar.RestHeight, 100);
        Steps(100);
        Assert.Equal(car.Body.Position.Y, copy.Body.Position.Y, 0.0001f);
        Assert.Equal(car.Body.CentreOfMass, copy.Body.CentreOfMass);
        // The copy needs wheels of its own. With shared ones it would stand on those of the first
        // car.
        Assert.False(ReferenceEquals(car.Wheels[0], copy.Wheels[0]));
        Assert.True(copy.IsGrounded);
    }

    [Fact]
    public void A_car_can_be_written_as_content()
    {
        using ContentFolder folder = new(
            ("cars/Wheel.xml", """
                <template layer="CarWheel">
                  <WheelCollider mass="30" radius="0.4" suspensionDistance="0.3" suspensionSpring="30000 4200 0.6" sidewaysFriction="0.12 1.05 0.28 0.8" />
                </template>
                """),
            ("cars/Car.xml", """
                <template layer="CarBody">
                  <Body mass="1500" centreOfMass="0 -0.1 0" />
                  <BoxCollider centre="0 0.35 0" size="1.8 0.8 4.2" />
                  <use of="cars/Wheel" name="FL" at="-0.8 0 1.35" />
                  <use of="cars/Wheel" name="FR" at="0.8 0 1.35" />
                  <use of="cars/Wheel" name="BL" at="-0.8 0 -1.35" />
                  <use of="cars/Wheel" name="BR" at="0.8 0 -1.35" />
                </template>
                """));
        Ground();
        // Dropped from a height of 1, so that the car has to settle on its springs. 200 steps give
        // it four seconds for that.
        SceneObject car = SceneObject.Instantiate(Assets.Load<Template>("cars/Car")!.Root, new Vector3(50, 1, 50), Quaternion.Identity);
        Steps(200);
        Assert.Empty(folder.Complaints);
        Assert.Equal(PlainCar.RestHeight, car.Transform.Position.Y, 0.005f);
        // The centre written on the body wins over the one that its box, centred at 0.35, would
        // give.
        Assert.Equal(new Vector3(0, -0.1f, 0), car.GetComponent<Body>()!.CentreOfMass);
    }

    [Fact]
    public void Numbers_that_are_none_are_refused_with_one_line_and_the_world_goes_on()
    {
        Ground();
        Body body = Falling("crate", new Vector3(50, 0.5f, 50), Vector3.One);
        // Stands face to face with the crate, so a bad number that reached the solver could spread
        // to it through the contact.
        Body neighbour = Falling("neighbour", new Vector3(51, 0.5f, 50), Vector3.One);
        MeshCollider rock = new SceneObject("rock").AddComponent<MeshCollider>();
        rock.Mesh = new Mesh([new Vertex(), new Vertex { Position = Vector3.UnitZ }, new Vertex { Position = Vector3.UnitX }], [0, 1, 2]);
        Steps(5);
        List<string> lines = [];
        Action<LogLevel, string, string?> listen = (_, text, _) => lines.Add(text);
        Log.Written += listen;
        Vector3 none = new(0, float.NaN, 0);
        Action[] attempts =
        [
            () => body.Velocity = none,
            () => body.AngularVelocity = new Vector3(float.PositiveInfinity),
            () => body.AddForce(none),
            () => body.Position = none,
            () => body.Rotation = new Quaternion(float.NaN, 0, 0, 1),
            () => body.Transform.Position = none,
            () => body.Mass = float.NaN,
            () => body.GetComponent<BoxCollider>()!.Centre = none,
            () => rock.Transform.LocalScale = none,
            () => PhysicsWorld.Raycast(none, Vector3.UnitX, out _),
        ];
        // Each attempt is made twice before the step, since a repeated mistake must not write a
        // second line.
        foreach (Action attempt in attempts)
        {
            attempt();
            attempt();
            Steps(1);
        }

        // The event outlives the test, so the listener is taken off before an assertion can end
        // the method.
        Log.Written -= listen;

        // The node's position is the body's: one line for both.
        Assert.Equal(attempts.Length - 1, lines.Count);
        Steps(50);
        Assert.Equal(0.5f, body.Transform.Position.Y, 0.02f);

        // A push that is a number, but too much for the solver, is over with its step. So is a turn to nowhere.
        body.AddForce(new Vector3(1e38f, 0, 1e37f));
        neighbour.MoveRotation(default);
        Steps(1);
        body.Velocity = neighbour.Velocity = new Vector3(0, 3, 0);
        Steps(10);
        // Ten steps at 3 m/s lift the boxes by 0.6 and gravity takes back about 0.2, so from 0.5
        // they come to 0.9. Any leftover of the bad input would show here.
        Assert.Equal(0.9f, body.Position.Y, 0.02f);
        Assert.Equal(0.9f, neighbour.Position.Y, 0.02f);
    }

    /// <summary>
    /// The ray starts 10 m above the place and is 20 m long, so it finds a collider up to 10 m
    /// below as well, whoever owns it.
    /// </summary>
    private static bool Sees(Vector3 place) => PhysicsWorld.Raycast(place + new Vector3(0, 10, 0), -Vector3.UnitY, out _, 20);

    private static Body Floating(Vector3 position = default)
    {
        Body body = Falling("body", position, Vector3.One);
        body.UseGravity = false;
        return body;
    }

    private sealed class StepProbe : Component
    {
        /// <summary>
        /// Does nothing until a test sets it, so a step that comes earlier has something to call.
        /// </summary>
        public Action Probe { get; set; } = static () => { };

        protected override void OnPhysicsStep() => Probe();
    }
}
