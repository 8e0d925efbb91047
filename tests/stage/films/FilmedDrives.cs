/*
 * Stages short drives for filming: a name picks a scene, the car is placed and given a speed, and
 * then stretches of time are skipped or taken while one shared pilot presses the keys. Drive
 * matches plain names itself and hands the rest, split at colons, to DriveWith. Each scene starts
 * through Put, which lets go of the keys, waits until the surroundings have come in and gives the
 * speed last, so keys must be held after it. The pilot, the point beyond the ramp and the
 * furnishing counters are static, so only one drive can run at a time.
 */
using System.Numerics;
using SceneToolkit;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Stage.Scenes;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.World;
using Tovan.WorldStreamer;

namespace Tovan.Stage;

/// <summary>What <see cref="Film"/> can film: short drives in which something happens that must look and feel right.</summary>
public static class FilmedDrives
{
    private const string Road = "Mirror Mile";

    private static readonly Pilot s_pilot = new();
    /// <summary>
    /// Jump sets this before AfterRamp steers by it.
    /// </summary>
    private static Vector2 s_afterRamp;
    /// <summary>
    /// Count of things at the last look, kept between placements so that IsStillFurnished can tell
    /// whether any came or went.
    /// </summary>
    private static int s_things;
    private static int s_quietFrames;

    private static CarController Car => Film.Car;

    /// <exception cref="FormatException">There is no such drive.</exception>
    public static void Drive(string name, Film film)
    {
        switch (name)
        {
            case "start":
                PutOn(film, Road, 0.3f, 0);
                film.Take(0.3);
                // The pilot holds W while the car is slower than the wish, so 500 km/h simply
                // means full throttle. The 2 keeps him two metres right of the road's middle,
                // where PutOn places the car by default.
                film.Take(5.5, static _ => s_pilot.Follow(Road, 500, 2));
                break;
            case "road":
                PutOn(film, "Sun Ring", 0.25f, 130);
                film.Skip(1, static _ => s_pilot.Follow("Sun Ring", 500, 2));
                film.Take(5, static _ => s_pilot.Follow("Sun Ring", 500, 2));
                break;
            case "brake":
                PutOn(film, Road, 0.3f, 125);
                film.Skip(0.6, static _ => s_pilot.Follow(Road, 500, 2));
                film.Take(0.4, static _ => s_pilot.Follow(Road, 500, 2));
                s_pilot.LetGo();
                // S also drives backward, as "back" shows, so it is let go below 3 km/h or once
                // reverse is in. The car then stays where it has stopped.
                film.Take(3.2, static _ => s_pilot.Hold(Key.S, Car.SpeedInHour > 3 && !Car.InRGear()));
                break;
            case "nitro":
                PutOn(film, Road, 0.3f, 80);
                film.Skip(0.6, static _ => s_pilot.Follow(Road, 500, 2));
                film.Take(0.5, static _ => s_pilot.Follow(Road, 500, 2));
                Global.GetSystem<N2OSystem>()!.Accelerate();
                film.Take(4.5, static _ => s_pilot.Follow(Road, 500, 2));
                break;
            case "gears":
                // For the ear: from rest through all gears, and off the pedal at the end.
                PutOn(film, Road, 0.1f, 0);
                film.Take(14, static _ => s_pilot.Follow(Road, 500, 2));
                s_pilot.LetGo();
                film.Take(3);
                break;
            case "town":
                PutOn(film, Road, 0.57f, 80);
                film.Skip(0.4, static _ => s_pilot.Follow(Road, 95, 2));
                film.Take(8, static _ => s_pilot.Follow(Road, 95, 2));
                break;
            case "market":
                // Over the kerb and through the stalls: light things give way.
                PutOn(film, Road, 0.6f, 90, aside: 8.5f);
                // The offset must be the same as in PutOn, or the pilot would steer back towards
                // the road and miss the stalls.
                film.Skip(0.2, static _ => s_pilot.Follow(Road, 95, 8.5f));
                film.Take(7, static _ => s_pilot.Follow(Road, 95, 8.5f));
                break;
            case "gorge":
                PutOn(film, "Gorge Run", 0.45f, 90, aside: 0);
                // Follow keeps to the middle unless told otherwise, while PutOn defaults to 2
                // metres aside, hence the explicit 0 above.
                film.Skip(0.4, static _ => s_pilot.Follow("Gorge Run", 120));
                film.Take(7, static _ => s_pilot.Follow("Gorge Run", 120));
                break;
            case "sand":
                Put(film, new(-1400, 1500), 60);
                // Pressed only after Put, which lets go of all keys. It stays down through the
                // take, as the callback touches only A and D.
                s_pilot.Hold(Key.W);
                film.Take(10, static t =>
                {
                    s_pilot.Hold(Key.A, t is > 2 and < 2.8);
                    s_pilot.Hold(Key.D, t is > 3.2 and < 4.2);
                });
                break;
            case "deep":
                // What loose ground costs: full throttle, then nitro.
                Put(film, new(-4250, 3250), 110);
                s_pilot.Hold(Key.W);
                film.Take(12);
                Global.GetSystem<N2OSystem>()!.Accelerate();
                film.Take(8);
                break;
            case "dunes":
                Put(film, new(-4250, 3250), 110, 110);
                s_pilot.Hold(Key.W);
                film.Skip(0.5);
                film.Take(7);
                break;
            case "leaps":
                // Dunes with nitro, again and again.
                Put(film, new(-4250, 3250), 110, 110);
                s_pilot.Hold(Key.W);
                film.Skip(0.5);
                Global.GetSystem<N2OSystem>()!.Accelerate();
                film.Take(8);
                break;
            case "drift":
                Put(film, new(-2250, 250), 60, 85);
                s_pilot.Hold(Key.W);
                film.Skip(0.4);
                film.Take(5, static t =>
                {
                    // A flick into a slide: at 0.5 s the throttle is off while D and the hand
                    // brake are down, from 0.9 s W pushes again, and A steers against the turn
                    // from 2.6 to 3.2 s.
                    s_pilot.Hold(Key.W, t is < 0.3 or > 0.9);
                    s_pilot.Hold(Key.D, t is > 0.3 and < 2.4);
                    s_pilot.Hold(Key.Space, t is > 0.4 and < 1.2);
                    s_pilot.Hold(Key.A, t is > 2.6 and < 3.2);
                });
                break;
            case "oasis":
                Put(film, new(-2820, -2000), 222, 40);
                s_pilot.Hold(Key.W);
                film.Skip(0.3);
                // The goal lies 80 m west and 90 m south of the start, a heading of about 222
                // degrees, so the car already points at it and the pilot hardly has to steer.
                film.Take(7, static _ => s_pilot.Aim(new(-2900, -2090), 60));
                break;
            case "jump":
                Jump(film);
                film.Take(6, AfterRamp);
                break;
            case "landing":
                // Only what comes after the ramp.
                Jump(film);
                // Jump has already passed 0.5 s, so the take begins 4.6 s after the car got its
                // speed.
                film.Skip(4.1, AfterRamp);
                film.Take(1.6, AfterRamp);
                break;
            case "rock":
                Into(film, "Boulder", near: Pilot.On(Road, 0.2f).At, atLeastMetres: 2.5f);
                break;
            case "mountain":
                Into(film, "Butte", near: Pilot.On(Road, 0.2f).At, atLeastMetres: 20);
                break;
            case "fence":
                Into(film, "Fence", near: new(0, 5000), atLeastMetres: 0);
                break;
            case "cars":
                IntoCar(film);
                break;
            case "roll":
                Put(film, new(-1400, 1500), 60, 70);
                film.Take(0.3, static _ => s_pilot.Hold(Key.W));
                s_pilot.LetGo();
                // Added to the speed from before, so the car keeps moving forward while it lifts.
                // The spin is about its own long axis, which tips it sideways.
                Car.RB.Velocity += new Vector3(0, 5, 0);
                Car.RB.AngularVelocity = Car.Transform.Forward * 4.2f;
                film.Take(5);
                Rescue(film);
                break;
            case "roof":
                Put(film, new(-1400, 1350), 60);
                // Put leaves the car upright, so it is then lifted and rolled by 170 degrees,
                // nearly onto its roof. The speed below follows heading 60 at 17 m/s, about 61
                // km/h.
                Car.UpdateTransform(Car.Transform.Position + new Vector3(0, 1.6f, 0), Rotations.FromEuler(0, 60, 170));
                Car.RB.Velocity = Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(0, 60, 0)) * 17;
                film.Take(5);
                Rescue(film);
                break;
            case "views":
                // Each of the player's views, on the road.
                PutOn(film, "Sun Ring", 0.25f, 0);
                film.Take(0.02, every: 1);
                // C is pressed after each picture, so the first one in the loop still shows the
                // opening view, now with the car moving. Press and release each get 0.1 s of their
                // own, so that every round gives a new press.
                for (int i = 0; i < 4; i++)
                {
                    film.Skip(1.2, static _ => s_pilot.Follow("Sun Ring", 60, 2));
                    film.Take(0.02, static _ => s_pilot.Follow("Sun Ring", 60, 2), every: 1);
                    film.Skip(0.1, static _ => s_pilot.Hold(Key.C));
                    film.Skip(0.1, static _ => s_pilot.Hold(Key.C, false));
                }

                break;
            case "back":
                // Backward at full speed, and round by the hand brake.
                PutOn(film, "Old Runway", 0.6f, 0, 0);
                s_pilot.Hold(Key.S);
                film.Take(4);
                // S is still down, so the car turns while going backward. LetGo below drops both
                // keys before W drives it forward.
                s_pilot.Hold(Key.D);
                film.Take(1.5);
                s_pilot.LetGo();
                s_pilot.Hold(Key.W);
                film.Take(2);
                break;
            case "storm":
                Storm(film);
                break;
            default:
                DriveWith(name.Split(':'), film);
                break;
        }

        // Keys held by a scene would otherwise stay down after it.
        s_pilot.LetGo();
    }

    /// <summary>Drives of which one can say more.</summary>
    private static void DriveWith(string[] words, Film film)
    {
        // Both the first word and the number of words must fit, as in "into:Boulder:60". Anything
        // else ends in the FormatException, and so does a word that is no number where one is
        // needed.
        switch (words)
        {
            case ["into", var kind, var kmh]:
                // A butte must be at least 20 high, as in "mountain". Other kinds may have any
                // height.
                Into(film, kind, near: Pilot.On(Road, 0.2f).At, kind == "Butte" ? 20 : 0, float.Parse(kmh));
                break;
            case ["corner", var house]:
                Corner(film, int.Parse(house));
                break;
            case ["stand", var x, var z, var heading]:
                // NarrowPlaces logs its places in this same form, so a logged place can be filmed
                // again by its name.
                Put(film, new(float.Parse(x), float.Parse(z)), float.Parse(heading));
                film.Take(0.02, every: 1);
                break;
            case ["narrow", var count]:
                new NarrowPlaces((at, heading) => Put(film, at, heading)).Show(film, int.Parse(count));
                break;
            case ["nook", var x, var z, var heading]:
                Put(film, new(float.Parse(x), float.Parse(z)), float.Parse(heading));
                // A fixed seed gives the same row of random numbers each time. "wander" takes its
                // seed from the name, and underscores there stand for spaces, as in
                // "wander:Mirror_Mile:0.3:5".
                Wander(film, new Random(7), 25);
                break;
            case ["wander", var road, var part, var chance]:
                PutOn(film, road.Replace('_', ' '), float.Parse(part), 0);
                Wander(film, new Random(int.Parse(chance)), 90);
                break;
            default:
                throw new FormatException($"There is no drive '{string.Join(':', words)}' to film.");
        }
    }

    /// <summary>A restless player: into yards, against walls, back out, and round with the hand brake.</summary>
    private static void Wander(Film film, Random chance, double seconds)
    {
        // Zero makes the very first call choose a move.
        double until = 0, lastMoved = 0;
        bool wentBack = false;
        film.Take(seconds, t =>
        {
            lastMoved = Car.SpeedInHour > 4 ? t : lastMoved;
            if (t >= until)
            {
                // Stuck means not faster than 4 km/h for over a second, looked at only when the
                // current move has run out.
                bool isStuck = t - lastMoved > 1;

                // What holds him may stand behind him as well.
                wentBack = isStuck ? !wentBack : chance.Next(9) == 0;
                // A stuck car gets 1 to 2.7 s for its next move, any other 0.3 to 2 s. Stuck at t
                // = 10, it chooses again between 11 and 12.7.
                Play(wentBack, t + (isStuck ? 1 : 0.3) + (chance.NextDouble() * 1.7));
            }
        });

        void Play(bool back, double end)
        {
            // 0 is left, 1 is right, 2 and 3 are straight on, so half of the moves don't turn.
            int side = chance.Next(4);
            s_pilot.LetGo();
            s_pilot.Hold(back ? Key.S : Key.W);
            s_pilot.Hold(Key.A, side == 0);
            s_pilot.Hold(Key.D, side == 1);
            // The second number is drawn only in a turn. Changing the order or number of draws
            // changes the whole course that follows from a seed.
            s_pilot.Hold(Key.Space, side < 2 && chance.Next(5) == 0);
            if (chance.Next(12) == 0)
            {
                Global.GetSystem<N2OSystem>()!.Accelerate();
            }

            until = end;
        }
    }

    /// <summary>Along a house's wall and round its corner, which comes between the car and the camera.</summary>
    private static void Corner(Film film, int house)
    {
        // The number counts from 0 outward from the point (90, 330), and one beyond the last house
        // throws.
        Thing thing = WorldLand.Things.Where(static thing => thing.Kind.Name == "House").OrderBy(static thing => Vector2.Distance(Flat(thing.Place), new(90, 330))).ElementAt(house);
        Vector3 half = Assets.Load<Mesh>($"meshes/{thing.Mesh}")!.Bounds.Extents;
        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        // Heading 0 is +Z and 90 is +X. A house turned by 90 has ahead (1, 0) and right (0, -1).
        Vector2 ahead = new(sine, cosine), right = new(cosine, -sine);
        // Starts 1.6 m outside the left wall's line and 6 m before its rear end, so a right turn
        // at the front leads round the corner.
        Put(film, Flat(thing.Place) - (right * (half.X + 1.6f)) - (ahead * (half.Z + 6)), thing.Turn.Y, 30);
        film.Take(4.5, _ =>
        {
            // Metres past the house's middle, measured along the wall. Steering begins 1.5 m
            // before the front corner and the hand brake a metre later, but only above 15 km/h.
            float along = Vector2.Dot(Flat(Car.Transform.Position - thing.Place), ahead);
            s_pilot.Hold(Key.W, Car.SpeedInHour < 33);
            s_pilot.Hold(Key.D, along > half.Z - 1.5f);
            s_pilot.Hold(Key.Space, along > half.Z - 0.5f && Car.SpeedInHour > 15);
        });
    }

    private static void Rescue(Film film)
    {
        film.Take(0.3, static _ => s_pilot.Hold(Key.R));
        s_pilot.LetGo();
        film.Take(3);
    }

    /// <summary>Towards the ramp beside the main road, at full speed.</summary>
    private static void Jump(Film film)
    {
        Thing ramp = Nearest("Ramp", new(-1000, 150));
        (float x, float z) = MathF.SinCos(ramp.Turn.Y * MathEx.DegreesToRadians);
        Vector2 at = Flat(ramp.Place), ahead = new(x, z);
        // A goal this far beyond the ramp, 295 m from the start, keeps the car straight through
        // the approach and the flight.
        s_afterRamp = at + (ahead * 200);
        Put(film, at - (ahead * 95), ramp.Turn.Y, 105);
        film.Skip(0.5, AfterRamp);
    }

    private static void AfterRamp(double seconds) => s_pilot.Aim(s_afterRamp, 500);

    private static void Into(Film film, string kind, Vector2 near, float atLeastMetres, float kmh = 90)
    {
        Thing thing = Nearest(kind, near, atLeastMetres);
        Vector2 at = Flat(thing.Place);

        // Mountains stand there already, and reach far beyond their middle.
        const float Run = 60, Far = 400;
        // A ray from 400 m south, running north, finds where the slope begins. If it hits after
        // 250 m, the foot reaches 150 m and the car starts 210 m from the middle. Without a hit it
        // starts 60 m away.
        float foot = PhysicsWorld.Raycast(thing.Place + new Vector3(0, 4, -Far), Vector3.UnitZ, out RayHit hit, Far, Layers.Mask("Building")) ? Far - hit.Distance : 0;
        Put(film, at - new Vector2(0, Run + foot), 0, kmh);
        film.Skip(0.6, _ => s_pilot.Aim(at, kmh));
        film.Take(4.5, _ => s_pilot.Aim(at + Vector2.UnitY, kmh));
    }

    private static void IntoCar(Film film)
    {
        PutOn(film, "Old Runway", 0.3f, 0);
        // The 0.7 m to the side makes the hit slightly off centre. The other car stands across the
        // way, turned by 90 degrees.
        Vector3 ahead = Car.Transform.Position + (Car.Transform.Forward * 55) + (Car.Transform.Right * 0.7f);
        ahead.Y = WorldLand.Land.SurfaceAt(ahead.X, ahead.Z) + 0.3f;
        AICarController other = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic_AI")!, ahead, Rotations.FromEuler(0, Car.Transform.EulerAngles.Y + 90, 0)).GetComponent<AICarController>()!;
        other.IsLocalControl = true;
        other.ApplyCarParameter(Assets.Load<CarParameter>("cars/settings/V1/Car_04"));
        other.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>("cars/View/Car_04/Car_04_View")!).GetComponent<CarView>(), enableLOD: false, isSelf: true);
        film.Skip(1.5);
        // 25 m/s is 90 km/h, so the 55 m take about 2.2 s. After 0.9 s skipped and 0.7 s taken,
        // the crash falls into the next take.
        Car.RB.Velocity = Car.Transform.Forward * 25;
        s_pilot.Hold(Key.W);
        film.Skip(0.9);
        film.Take(0.7);
        film.Take(1, every: 2);
        s_pilot.LetGo();
        film.Take(2.5);
    }

    /// <summary>Out through its wall, back in, and its wall from all sides.</summary>
    private static void Storm(Film film)
    {
        const float radius = 260;
        Vector2 centre = new(-2250, 250);
        Put(film, centre, 80);
        MatchTrack.Playing.SetStorm(OnGround(centre), radius);
        film.Skip(1);
        // The wall is some 140 m ahead, and at 110 km/h the car passes it after about 4.6 s, well
        // within the take. The second run starts 70 m outside and heads back in.
        Put(film, centre + new Vector2(120, 0), 80, 110);
        s_pilot.Hold(Key.W);
        film.Take(7);
        Put(film, centre + new Vector2(330, 0), 260, 90);
        s_pilot.Hold(Key.W);
        film.Take(4);
        for (int degrees = 0; degrees < 360; degrees += 45)
        {
            (float x, float z) = MathF.SinCos(degrees * MathEx.DegreesToRadians);
            // Eight places 80 m outside the wall, each facing the centre: at 90 degrees the car
            // stands to the east and looks along 270, back west.
            Put(film, centre + (new Vector2(x, z) * (radius + 80)), degrees + 180);
            film.Take(0.2);
        }

        // Otherwise the small storm would still be set after this drive.
        MatchTrack.Playing.SetStorm(default, 9000);
    }

    private static void PutOn(Film film, string road, float part, float kmh, float aside = 2)
    {
        (Vector2 at, float heading) = Pilot.On(road, part, aside);
        Put(film, at, heading, kmh);
    }

    /// <summary>The car stands there when all has come in around it, and goes on with this speed.</summary>
    private static void Put(Film film, Vector2 at, float heading, float kmh = 0)
    {
        s_pilot.LetGo();
        Vector3 place = OnGround(at) + (Vector3.UnitY * 0.4f);
        Quaternion turn = Rotations.FromEuler(0, heading, 0);
        GameTask land = Kernel.Inst.GetModule<IWorldStreamer>()!.PreloadOnPositionOffAllStreamers(place);
        // The car is set back each round, so it can't roll or fall away while the ground comes in.
        // Things are counted only once the preload is done, because the condition stops at its
        // first half until then.
        do
        {
            Stand(place, turn);
            Film.WaitForLoads();
        }
        while (!land.IsDone || IsStillFurnished());

        Stand(place, turn);
        // Time to drop the 0.4 m and come to rest on the wheels. The speed is set last, along the
        // direction the car then has, and divided by 3.6: 90 km/h becomes 25 m/s.
        film.Skip(2.5);
        Car.ResettingVehicle();
        Car.RB.Velocity = Car.Transform.Forward * (kmh / 3.6f);
    }

    /// <summary>Houses and things come some a frame, and on a busy machine fewer.</summary>
    private static bool IsStillFurnished()
    {
        // So many calls in a row must see the same count. One change starts the row anew.
        const int QuietFrames = 200;
        int things = 0;
        Transform world = SceneObject.Find(WorldStreamerConst.RootName)!.Transform;
        for (int i = 0; i < world.ChildCount; i++)
        {
            things += world.GetChild(i).ChildCount;
        }

        (s_things, s_quietFrames) = (things, things == s_things ? s_quietFrames + 1 : 0);
        return s_quietFrames < QuietFrames;
    }

    private static void Stand(Vector3 place, Quaternion turn)
    {
        Car.UpdateTransform(place, turn);
        // Moving the car doesn't stop it, so both its speed and its spin are cleared.
        Car.RB.Velocity = Car.RB.AngularVelocity = default;
    }

    /// <summary>
    /// Matches part of the mesh name in any case, and takes the vertical scale as the height in
    /// metres.
    /// </summary>
    private static Thing Nearest(string kind, Vector2 to, float atLeastMetres = 0) =>
        WorldLand.Things.Where(thing => thing.Mesh.Contains(kind, StringComparison.OrdinalIgnoreCase) && thing.Scale.Y >= atLeastMetres).MinBy(thing => Vector2.Distance(Flat(thing.Place), to))!;

    /// <summary>
    /// The Y of a flat point is the world's Z.
    /// </summary>
    private static Vector3 OnGround(Vector2 at) => new(at.X, WorldLand.Land.SurfaceAt(at.X, at.Y), at.Y);

    private static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
