using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Sound;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Gives the plain car a driver at the keyboard, and the looks and sounds of a real one.</summary>
[CallbackOrder(Late = -10)]
public sealed class DrivenCar : Component
{
    private const float IdleRpm = 900;
    private const float TopRpm = 6200;

    /// <summary>Degrees a second that the front wheels turn.</summary>
    private const float SteerSpeed = 95;

    /// <summary>Beyond it the land has no ground to drive on.</summary>
    private const float Border = 1150;

    /// <summary>Speeds at which the next gear comes, km/h.</summary>
    private static readonly float[] s_gears = [32, 58, 88, 122, 175];

    private readonly SceneObject[] _wheels = new SceneObject[4];
    private readonly GroundPrint[] _prints = new GroundPrint[2];
    private readonly ParticleEmitter[] _dust = new ParticleEmitter[2];
    private PlainCar _car = null!;
    private AudioEmitter _engine = null!;
    private AudioEmitter _sand = null!;
    private AudioEmitter _road = null!;
    private float _rpm = IdleRpm;
    private float _upsideDownSeconds;

    public Land Land { get; set; } = null!;

    /// <summary>On the right lane, along the road.</summary>
    public static (Vector3 Place, float Heading) PlaceOnRoad(Land land, float z)
    {
        Vector2[] road = land.Roads.Lines[0];
        int at = Math.Clamp(Array.FindIndex(road, p => p.Y >= z), 0, road.Length - 2);
        Vector2 along = Vector2.Normalize(road[at + 1] - road[at]);
        Vector2 place = road[at] + (new Vector2(along.Y, -along.X) * 1.9f);
        return (Vectors.FromMap(place, land.SurfaceAt(place.X, place.Y) + PlainCar.RestHeight + 0.05f), MathF.Atan2(along.X, along.Y) * MathEx.RadiansToDegrees);
    }

    protected override void OnStarted()
    {
        _car = GetComponent<PlainCar>()!;

        // Players throw it about more than test tracks do: low weight keeps it on its wheels.
        _car.Body.CentreOfMass = new Vector3(0, -0.28f, 0);
        _car.Body.AngularDrag = 0.6f;
        SceneObject.AddComponent<GroundShade>();

        // The body's origin lies on the ground, the hull's at the hubs of the wheels at full stretch.
        AddPart("meshes/car/Rover", "materials/Painted").Transform.LocalPosition = new Vector3(0, -PlainCar.RestHeight, 0);
        for (int i = 0; i < _wheels.Length; i++)
        {
            _wheels[i] = AddPart("meshes/car/Wheel", "materials/Wheel");
        }

        for (int i = 0; i < 2; i++)
        {
            SceneObject rear = new("Dust");
            rear.Transform.SetParent(Transform, keepWorldPose: false);
            rear.Transform.LocalPosition = new Vector3(i == 0 ? -0.8f : 0.8f, -0.45f, -1.6f);
            rear.Transform.LocalEulerAngles = new Vector3(-18, 180, 0);
            _prints[i] = rear.AddComponent<GroundPrint>();
            _dust[i] = rear.AddComponent<ParticleEmitter>();
            _dust[i].Rate = 0;
            _dust[i].Speed = 2.6f;
            _dust[i].SizeMin = 0.3f;
            _dust[i].SizeMax = 0.62f;
            _dust[i].MaxCount = 320;
            _dust[i].Opacity = 0.42f;
        }

        _engine = AddSound("event:/Car/Engine_Eight");
        _sand = AddSound("event:/Car/Roll_Sand");
        _road = AddSound("event:/Car/Roll_Asphalt");
    }

    protected override void OnFrame()
    {
        float speed = Vector3.Dot(_car.Body.Velocity, Transform.Forward);
        bool wantsForward = Input.IsHeld(Key.Up) || Input.IsHeld(Key.W);
        bool wantsBack = Input.IsHeld(Key.Down) || Input.IsHeld(Key.S);
        bool isReversing = wantsBack && speed < 1;
        _car.Throttle = wantsForward ? 1 : isReversing ? -0.6f : 0;
        bool isParked = !wantsForward && !wantsBack && MathF.Abs(speed) < 1.5f;
        _car.Brake = (wantsBack && !isReversing) || (wantsForward && speed < -1) || isParked ? 1 : 0;
        _car.HandBrake = Input.IsHeld(Key.Space);

        float wanted = (Input.IsHeld(Key.Right) || Input.IsHeld(Key.D) ? 1 : 0) - (Input.IsHeld(Key.Left) || Input.IsHeld(Key.A) ? 1 : 0);
        float most = float.Lerp(30, 5, MathF.Sqrt(Math.Clamp(speed / 34, 0, 1)));
        float step = SteerSpeed * Clock.DeltaTime;
        _car.Steer += Math.Clamp((wanted * most) - _car.Steer, -step, step);

        _upsideDownSeconds = Transform.Up.Y < 0.3f && _car.SpeedKmh < 8 ? _upsideDownSeconds + Clock.DeltaTime : 0;
        Vector3 place = Transform.Position;
        if (Input.WasPressed(Key.R) || _upsideDownSeconds > 2.5f || MathF.Abs(place.X) > Border || MathF.Abs(place.Z) > Border)
        {
            ReturnToRoad(place.Z);
        }
    }

    protected override void OnLateFrame()
    {
        for (int i = 0; i < _wheels.Length; i++)
        {
            _car.Wheels[i].GetWorldPose(out Vector3 hub, out Quaternion turn);
            _wheels[i].Transform.SetPose(hub, turn);
        }

        Vector3 place = Transform.Position;
        bool isOnRoad = MathF.Abs(Land.Roads.Nearest(place.X, place.Z).Distance) < Land.RoadHalfWidth;
        float slip = 0;
        for (int i = 0; i < 2; i++)
        {
            slip = Math.Max(slip, RaiseDust(i, isOnRoad));
        }

        Sound(isOnRoad, slip);
    }

    /// <summary>Of one rear wheel. Gives how much it slips, 0 to 2.</summary>
    private float RaiseDust(int side, bool isOnRoad)
    {
        if (!_car.Wheels[2 + side].GetGroundHit(out WheelHit hit))
        {
            _prints[side].Lift();
            _dust[side].Rate = 0;
            return 0;
        }

        float slip = Math.Min(2, MathF.Abs(hit.ForwardSlip) + (MathF.Abs(hit.SidewaysSlip) * 3));
        if (isOnRoad)
        {
            _prints[side].Lift();
        }
        else
        {
            _prints[side].Add(hit.Point, hit.Normal, Math.Clamp(0.55f + slip, 0, 1));
        }

        float dust = Math.Clamp((_car.SpeedKmh - 12) * 1.1f, 0, 70) + (slip * 55);
        _dust[side].Rate = isOnRoad ? Math.Max(0, slip - 0.7f) * 20 : dust;
        return slip;
    }

    private void Sound(bool isOnRoad, float slip)
    {
        float speed = _car.SpeedKmh;
        int gear = Array.FindIndex(s_gears, top => speed < top);
        gear = gear < 0 ? s_gears.Length - 1 : gear;
        float from = gear == 0 ? 0 : s_gears[gear - 1] * 0.55f;
        float wanted = IdleRpm + ((TopRpm - IdleRpm) * Math.Clamp((speed - from) / (s_gears[gear] - from), 0, 1)) + (Math.Max(0, _car.Throttle) * 500);
        _rpm += (wanted - _rpm) * Math.Min(1, Clock.DeltaTime * 7);
        _engine.SetParameter("RPM", _rpm);
        _engine.SetParameter("Load", _car.Throttle == 0 ? -0.2f : 0.8f);
        _road.Volume = isOnRoad && _car.IsGrounded ? 1 : 0;
        _sand.Volume = !isOnRoad && _car.IsGrounded ? 1 : 0;
        foreach (AudioEmitter tyres in (ReadOnlySpan<AudioEmitter>)[_sand, _road])
        {
            tyres.SetParameter("Speed", speed);
            tyres.SetParameter("Slip", slip);
        }
    }

    private void ReturnToRoad(float z)
    {
        (Vector3 place, float heading) = PlaceOnRoad(Land, Math.Clamp(z, -Border + 100, Border - 100));
        _car.Body.SetPose(place, Rotations.FromEuler(0, heading, 0));
        _car.Body.Velocity = _car.Body.AngularVelocity = default;
        _upsideDownSeconds = 0;
        _prints[0].Lift();
        _prints[1].Lift();
    }

    private SceneObject AddPart(string mesh, string material)
    {
        SceneObject part = new(mesh);
        part.Transform.SetParent(Transform, keepWorldPose: false);
        MeshRenderer renderer = part.AddComponent<MeshRenderer>();
        renderer.Mesh = Assets.Load<Mesh>(mesh);
        renderer.Material = Assets.Load<Material>(material);
        return part;
    }

    private AudioEmitter AddSound(string path)
    {
        AudioEmitter emitter = SceneObject.AddComponent<AudioEmitter>();
        emitter.Event = path;
        emitter.Play();
        return emitter;
    }
}
