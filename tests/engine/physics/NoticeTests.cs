/*
 * Checks which objects are told of triggers and contacts, in which order, and what happens when
 * things move, change or vanish in between. A typical test places boxes and bodies, adds Listener
 * components, runs a few steps and compares the text from Listener.Told with what is expected.
 * Told empties the shared list, so a comparison covers only what came since the last one. Floating
 * bodies have no gravity and stay where they are put, which lets a test bring them in and out by
 * setting positions.
 */
using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class NoticeTests : PhysicsTest
{
    private static readonly Vector3 s_far = new(100, 50, 100);

    /// <summary>
    /// The base constructor has reset the world by now. The list is static and would still hold
    /// entries from an earlier test.
    /// </summary>
    public NoticeTests() => Listener.Heard.Clear();

    [Fact]
    public void Both_partners_hear_of_a_visit_from_enter_to_exit()
    {
        Listener volume = Volume("gate", default);
        // Only the volume listens for stays, so the two steps further down yield two entries of
        // the gate and none of the car.
        volume.HearsStays = true;
        Body guest = Floating("car", s_far);
        guest.SceneObject.AddComponent<Listener>();
        Steps(2);
        Assert.Equal("", Listener.Told());
        guest.Position = default;
        Steps(1);
        Assert.Equal("gate+car, car+gate", Listener.Told());
        Steps(2);
        Assert.Equal("gate=car, gate=car", Listener.Told());
        // The way in was set on the body, the way out is set on the transform. Both have to be
        // noticed.
        guest.Transform.Position = s_far;
        Steps(1);
        Assert.Equal("gate-car, car-gate", Listener.Told());
    }

    [Theory]
    [InlineData("solid", "solid, kinematic", "")]           // no trigger among them
    [InlineData("trigger", "trigger", "")]                  // no body among them
    [InlineData("trigger", "solid, kinematic", "a+b")]      // a remote car in an area
    [InlineData("trigger", "trigger, dynamic", "a+b")]      // two triggers
    [InlineData("solid", "trigger, dynamic", "a+b")]        // a car's own volume and a wall
    [InlineData("ground", "trigger, dynamic", "a+b")]       // a car's own volume and the ground
    [InlineData("trigger, kinematic", "solid, kinematic", "a+b")]
    public void A_trigger_and_a_body_make_a_pair(string first, string second, string expected)
    {
        // Only the first object listens, so one entry is expected for a pair even though both
        // sides would be told.
        Make("a", first).SceneObject.AddComponent<Listener>();
        Make("b", second);
        Steps(1);
        Assert.Equal(expected, Listener.Told());

        // The kind is read by its words: a comma means that there is a body, which is dynamic
        // unless "kinematic" is among them. The ground is a tile at height 0, which cuts through
        // the box at the same place.
        static Collider Make(string name, string kind)
        {
            if (kind == "ground")
            {
                Collider ground = Ground();
                ground.Name = name;
                return ground;
            }

            Collider collider = Box(name, new Vector3(5, 0, 5), Vector3.One, isTrigger: kind.Contains("trigger"));
            if (kind.Contains(','))
            {
                Body body = collider.SceneObject.AddComponent<Body>();
                body.IsKinematic = kind.Contains("kinematic");
                body.UseGravity = false;
            }

            return collider;
        }
    }

    [Fact]
    public void Colliders_of_one_body_never_meet_and_the_body_hears_for_its_children()
    {
        Body car = Floating("car", default);
        Collider sensor = Box("sensor", default, Vector3.One * 3, isTrigger: true);
        sensor.Transform.SetParent(car.Transform);
        sensor.SceneObject.AddComponent<Listener>();
        car.SceneObject.AddComponent<Listener>();
        Steps(2);
        Assert.Equal("", Listener.Told());
        // The wall begins at x = 1. The car's own box ends at 0.5 and the sensor at 1.5, so only
        // the sensor touches it, and the body hears of the wall through its child.
        Box("wall", new Vector3(1.5f, 0, 0), Vector3.One);
        Steps(1);
        Assert.Equal("sensor+wall, car+wall", Listener.Told());
    }

    /// <summary>The solver makes new points for it in each step.</summary>
    [Fact]
    public void What_slides_fast_over_the_ground_stays_on_it()
    {
        Ground();
        Body sledge = Falling("sledge", new Vector3(50, 0.5f, 20), new Vector3(2, 1, 4));
        sledge.SceneObject.AddComponent<Listener>();
        Steps(10);
        // Drops the entry from the first touch, so that only what happens during the slide is
        // compared.
        Listener.Heard.Clear();
        sledge.Velocity = new Vector3(0, 0, 25);
        Steps(50);
        // Makes sure that it was still sliding fast. A sledge that had stopped would keep its
        // contact without effort.
        Assert.True(sledge.Velocity.Z > 10);
        Assert.Equal("", Listener.Told());
    }

    [Fact]
    public void A_volume_that_moves_grows_or_is_switched_on_finds_a_sleeping_car()
    {
        Ground();
        Body car = Falling("car", new Vector3(50, 0.5f, 50), Vector3.One);
        Listener volume = Volume("area", s_far);
        Steps(200);
        // The rest of the test needs a sleeping body: the volume has to find it by its own change,
        // without the car moving.
        Assert.True(car.IsAsleep);
        volume.Transform.Position = car.Position;
        Steps(1);
        Assert.Equal("area+car", Listener.Told());
        // Half the volume and half the car reach 1.5 m together, so 4 m apart they no longer
        // touch. At scale 10 the volume reaches 10 m and has the car inside again.
        volume.Transform.Position = car.Position + new Vector3(4, 0, 0);
        Steps(1);
        Assert.Equal("area-car", Listener.Told());
        volume.Transform.LocalScale = new Vector3(10);
        Steps(1);
        Assert.Equal("area+car", Listener.Told());
        volume.Transform.LocalScale = Vector3.One;
        Steps(1);
        Assert.Equal("area-car", Listener.Told());
        // Switched off while the car is outside, so no exit can mix in. The move to the car then
        // goes unnoticed until the volume is switched on.
        volume.SceneObject.SetActive(false);
        volume.Transform.Position = car.Position;
        Steps(1);
        Assert.Equal("", Listener.Told());
        volume.SceneObject.SetActive(true);
        Steps(1);
        Assert.Equal("area+car", Listener.Told());
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "area-car")]
    public void A_side_that_is_switched_off_sends_no_exit_unless_the_volume_asks_for_it(bool asks, string expected)
    {
        // The three ways to end a visit without moving: the guest's collider, the guest's whole
        // object, or the volume's collider goes off.
        Action<Listener, Body>[] waysOut =
        [
            static (_, car) => car.GetComponent<Collider>()!.Enabled = false,
            static (_, car) => car.SceneObject.SetActive(false),
            static (volume, _) => volume.GetComponent<Collider>()!.Enabled = false,
        ];
        foreach (Action<Listener, Body> wayOut in waysOut)
        {
            // The ways are tried within one test, so each needs a world without the objects of the
            // one before.
            FrameLoop.Reset();
            Listener volume = Volume("area", default);
            volume.GetComponent<Collider>()!.ExitsWhenSwitchedOff = asks;
            Body car = Floating("car", default);
            Steps(1);
            Listener.Heard.Clear();
            wayOut(volume, car);
            // A second step would also show an exit that comes late or twice.
            Steps(2);
            Assert.Equal(expected, Listener.Told());
        }
    }

    [Fact]
    public void An_exit_that_was_asked_for_names_who_left_even_when_others_meet_meanwhile()
    {
        Listener volume = Volume("area", default);
        volume.GetComponent<Collider>()!.ExitsWhenSwitchedOff = true;
        Body car = Floating("car", default);
        Volume("gate", s_far);
        Body visitor = Floating("visitor", -s_far);
        Steps(1);
        Listener.Heard.Clear();
        car.SceneObject.SetActive(false);
        // A pair ends and another begins within the same step. The exit has to name the car, not
        // the visitor that arrives meanwhile.
        visitor.Position = s_far;
        Steps(1);
        Assert.Equal("area-car, gate+visitor", Listener.Told());
    }

    [Fact]
    public void A_car_that_becomes_a_ghost_inside_the_notice_stays_inside()
    {
        Listener volume = Volume("ghosts", default);
        volume.SceneObject.Layer = Layers.Number("InteractItem");
        Body car = Floating("car", default);
        car.SceneObject.Layer = Layers.CarBody;
        // The handler changes the layer and makes the collider a trigger while the visit is being
        // reported. Neither may end the pair or start it anew, so five steps give a single entry.
        volume.WhenEntered = static other =>
        {
            other.SceneObject.Layer = Layers.Number("Ghost");
            other.IsTrigger = true;
        };
        Steps(5);
        Assert.Equal("ghosts+car", Listener.Told());

        // A layer that the volume does not meet is a way out.
        car.SceneObject.Layer = Layers.Ui;
        Steps(1);
        Assert.Equal("ghosts-car", Listener.Told());
    }

    [Fact]
    public void A_bump_tells_how_hard_and_where()
    {
        Ground();
        Body crate = Falling("crate", new Vector3(50, 1, 50), Vector3.One);
        Listener ears = crate.SceneObject.AddComponent<Listener>();
        ears.HearsStays = true;
        crate.Velocity = new Vector3(0, -5, 0);
        // Stops in the very step of the first touch, so the next step is the first that can report
        // a stay.
        while (Listener.Heard.Count == 0)
        {
            Steps(1);
        }

        Assert.Equal("crate hits Ground 0 0", Listener.Told());
        Contact contact = ears.LastContact;
        Assert.Equal(Layers.Ground, contact.OtherLayer);
        Assert.True(contact.OtherBody == null);
        // Positive although the crate falls: the velocity is that of the ground as seen from the
        // crate. It starts at 5 m/s and gains a little over the half metre of fall.
        Assert.InRange(contact.RelativeVelocity.Y, 5, 7);
        // The mass of 10 kg times the 5 to 7 m/s that the bump takes away.
        Assert.InRange(contact.Impulse.Y, 50, 70);
        Assert.True(contact.PointCount > 0);
        Assert.Equal(1, contact.GetPoint(0).Normal.Y, 0.001f);
        Assert.Equal(0, contact.GetPoint(0).Point.Y, 0.2f);
        Steps(1);
        Assert.Equal("crate on Ground 0 0", Listener.Told());
        // Stays are turned off so that the exit stands alone in the next text.
        ears.HearsStays = false;
        crate.Position += new Vector3(0, 5, 0);
        Steps(1);
        Assert.Equal("crate leaves Ground 0 0", Listener.Told());
    }

    [Theory]
    [InlineData(false, false, "")]
    [InlineData(true, false, "car hits wall, car leaves wall")]
    [InlineData(false, true, "")]
    public void Kinematic_bodies_report_static_contacts_only_on_request(bool asks, bool isOtherKinematic, string expected)
    {
        Collider wall = Box("wall", default, Vector3.One);
        if (isOtherKinematic)
        {
            // With a body the wall is no longer static, so the pair is one of two kinematic
            // bodies.
            wall.SceneObject.AddComponent<Body>().IsKinematic = true;
        }

        Body car = Floating("car", s_far);
        car.IsKinematic = true;
        car.ReportsStaticContacts = asks;
        car.SceneObject.AddComponent<Listener>().HearsStays = true;
        Steps(1);
        car.Position = default;
        // The car listens for stays, yet the expected text has none for these three steps: such a
        // pair reports only its start and its end.
        Steps(3);
        car.Position = s_far;
        Steps(1);
        Assert.Equal(expected, Listener.Told());
    }

    [Fact]
    public void Another_mesh_reports_enter_again_without_exit()
    {
        Ground();
        SceneObject car = new("car");
        car.Transform.Position = new Vector3(50, 0.5f, 50);
        MeshCollider hull = car.AddComponent<MeshCollider>();
        hull.Mesh = Cube();
        car.AddComponent<Body>().Mass = 100;
        car.AddComponent<Listener>();
        Steps(10);
        Assert.Equal("car hits Ground 0 0", Listener.Told());
        // The shape is the same but the mesh is another object, which is enough to begin the
        // contact anew. No "leaves" comes before the second "hits".
        hull.Mesh = Cube();
        Steps(2);
        Assert.Equal("car hits Ground 0 0", Listener.Told());
    }

    [Theory]
    [InlineData(true, "truck hits car")]
    [InlineData(false, "")]
    public void A_skirt_stops_what_pushes_sideways_and_nothing_else_meets_it(bool pushesSideways, string expected)
    {
        SceneObject truck = new("truck");
        MeshCollider hull = truck.AddComponent<MeshCollider>();
        hull.Mesh = Cube();
        hull.Skirt = 1;
        Body heavy = truck.AddComponent<Body>();
        (heavy.Mass, heavy.UseGravity, heavy.PushesSideways) = (1000, false, true);
        truck.AddComponent<Listener>();
        // The car's top is at -0.6 and the truck's hull ends at -0.5, so the car fits under the
        // hull. Only the skirt, which reaches 1 m further down, can stop it.
        Body car = Floating("car", new Vector3(-3, -1.1f, 0));
        car.PushesSideways = pushesSideways;
        car.Velocity = new Vector3(5, 0, 0);
        Steps(50);
        Assert.Equal(expected, Listener.Told());
        // In one second at 5 m/s the car gets from -3 to about 2, past the truck, unless the skirt
        // holds it back.
        Assert.Equal(pushesSideways, car.Position.X < truck.Transform.Position.X);
        Assert.True(PhysicsWorld.Raycast(truck.Transform.Position - (Vector3.UnitY * 5), Vector3.UnitY, out RayHit hit));
        // The ray starts 5 m below the truck and meets the hull's bottom at 4.5. Had it hit the
        // skirt, the distance would be about 3.5.
        Assert.Equal(4.5f, hit.Distance, 0.05f);
    }

    [Fact]
    public void Handlers_may_move_switch_off_and_destroy_whom_they_met()
    {
        Body[] cars = [.. Enumerable.Range(0, 4).Select(static i => Floating($"car{i}", default))];
        foreach (Body car in cars)
        {
            // They share a place but not a layer that meets.
            car.SceneObject.Layer = Layers.Number("Ghost");
        }

        Listener volume = Volume("area", default);
        int visit = 0;
        volume.WhenEntered = other =>
        {
            // The four cars enter in the same step, and each call changes something different: it
            // moves the guest, switches it off, destroys it, or switches off the volume itself.
            // The calls still to come must arrive all the same.
            Body body = other.AttachedBody!;
            switch (visit++)
            {
                case 0:
                    body.Position = s_far;
                    body.IsKinematic = true;
                    body.IsKinematic = false;
                    break;
                case 1:
                    body.SceneObject.SetActive(false);
                    break;
                case 2:
                    EngineObject.DestroyNow(body.SceneObject);
                    break;
                default:
                    volume.SceneObject.SetActive(false);
                    break;
            }
        };
        Steps(3);
        Assert.Equal(4, visit);
        Assert.Equal("area+car0, area+car1, area+car2, area+car3", Listener.Told());
        Assert.Equal(s_far, cars[0].Position);
        // The array still holds the reference. A destroyed object compares equal to null through
        // its own operator, which is why this is not a plain null check.
        Assert.True(cars[2] == null);
    }

    [Fact]
    public void The_body_does_not_hear_of_what_its_sensor_just_took_away()
    {
        Body car = Floating("car", default);
        car.SceneObject.AddComponent<Listener>();
        Collider sensor = Box("sensor", new Vector3(0, 0, 3), Vector3.One, isTrigger: true);
        sensor.Transform.SetParent(car.Transform);
        // The sensor is told first and removes the coin. The car, which would be told next of the
        // same visit, then hears nothing.
        sensor.SceneObject.AddComponent<Listener>().WhenEntered = static coin => coin.SceneObject.SetActive(false);
        Box("coin", new Vector3(0, 0, 3), Vector3.One);
        Steps(2);
        Assert.Equal("sensor+coin", Listener.Told());
    }

    [Fact]
    public void What_a_step_brings_into_a_volume_has_started_before_it_hears_so()
    {
        Volume("gate", default);
        new SceneObject("maker").AddComponent<Maker>();
        Steps(1);
        // The object is made during the step and meets the gate in that same step, so its start
        // has to come before either side is told.
        Assert.Equal("started, gate+new, new+gate", Listener.Told());
    }

    [Fact]
    public void A_ghost_falls_through_the_car_it_stood_on()
    {
        Ground();
        Falling("below", new Vector3(50, 0.5f, 50), Vector3.One);
        Body above = Falling("above", new Vector3(50, 1.5f, 50), Vector3.One);
        Steps(100);
        Assert.Equal(1.5f, above.Position.Y, 0.05f);
        // Both boxes are on the default layer, the ground is not. The upper one therefore falls
        // through the lower but is still caught by the ground, and ends at 0.5 in the same place.
        above.ExcludedLayers = 1 << Layers.Default;
        Steps(100);
        Assert.Equal(0.5f, above.Position.Y, 0.05f);
    }

    private sealed class Maker : Component
    {
        protected override void OnPhysicsStep()
        {
            Floating("new", default).SceneObject.AddComponent<Starter>();
            // Without this, each step would make another object.
            Enabled = false;
        }
    }

    /// <summary>
    /// Not a Listener, since it also has to record its start. It writes to the same list so that
    /// the order shows.
    /// </summary>
    private sealed class Starter : Component
    {
        protected override void OnStarted() => Listener.Heard.Add("started");

        protected override void OnTriggerEntered(Collider other) => Listener.Heard.Add($"{Name}+{other.Name}");
    }

    private static Mesh Cube()
    {
        // The three bits of i choose the side in x, y and z: 5 is binary 101 and gives (0.5, -0.5,
        // 0.5).
        Vertex[] corners = [.. Enumerable.Range(0, 8).Select(static i => new Vertex { Position = new Vector3(i & 1, i >> 1 & 1, i >> 2) - new Vector3(0.5f) })];
        // The two triangles cover only the side at z = -0.5. The ray in the skirt test still meets
        // a bottom, so the collider goes by the corners and not by these faces.
        return new Mesh(corners, [0, 2, 1, 1, 2, 3]);
    }

    private static Listener Volume(string name, Vector3 position) =>
        Box(name, position, Vector3.One * 2, isTrigger: true).SceneObject.AddComponent<Listener>();

    /// <summary>
    /// A dynamic cube of 1 m and 10 kg that stays where it is put, as nothing pulls it down.
    /// </summary>
    private static Body Floating(string name, Vector3 position)
    {
        Body body = Falling(name, position, Vector3.One);
        body.UseGravity = false;
        return body;
    }
}
