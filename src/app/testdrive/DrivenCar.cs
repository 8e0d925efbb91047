using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Sound;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Gives the Scout a driver at the keyboard, dust, tracks and sounds, and takes it back to the road from where it cannot go on.</summary>
[CallbackOrder(Late = -10)]
public sealed class DrivenCar : Component
{
    /// <summary>Beyond it the land has no ground to drive on.</summary>
    private const float Border = 1150;

    private readonly GroundPrint[] _prints = new GroundPrint[2];
    private readonly ParticleEmitter[] _dust = new ParticleEmitter[2];
    private CarController _car = null!;
    private AudioEmitter _engine = null!;
    private AudioEmitter _sand = null!;
    private AudioEmitter _road = null!;
    private Land _land = null!;
    private float _upsideDownSeconds;

    /// <summary>On the right lane, along the road.</summary>
    public static (Vector3 Place, float Heading) PlaceOnRoad(Land land, float z)
    {
        Vector2[] road = land.Roads.Lines[0];
        int at = Math.Clamp(Array.FindIndex(road, p => p.Y >= z), 0, road.Length - 2);
        Vector2 along = Vector2.Normalize(road[at + 1] - road[at]);
        Vector2 place = road[at] + (new Vector2(along.Y, -along.X) * 1.9f);
        return (Vectors.FromMap(place, land.SurfaceAt(place.X, place.Y) + 0.05f), MathF.Atan2(along.X, along.Y) * MathEx.RadiansToDegrees);
    }

    public static CarController Create(Vector3 place, float heading, Land land)
    {
        SceneObject made = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic")!, place, Rotations.FromEuler(0, heading, 0));
        CarController car = made.GetComponent<CarController>()!;
        car.ApplyCarParameter(Assets.Load<CarParameter>("cars/settings/V1/Car_01"));
        car.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>("cars/View/Car_01/Car_01_View")!).GetComponent<CarView>(), enableLOD: false, isSelf: true);
        SceneObject driver = new("Driver");
        CarControllerInput input = driver.AddComponent<CarControllerInput>();
        driver.AddComponent<InputKeyCode>();
        input.Init(car);
        DrivenCar driven = made.AddComponent<DrivenCar>();
        driven._land = land;
        return car;
    }

    protected override void OnStarted()
    {
        _car = GetComponent<CarController>()!;
        for (int i = 0; i < 2; i++)
        {
            SceneObject rear = new("Dust");
            rear.Transform.SetParent(Transform, keepWorldPose: false);
            rear.Transform.LocalPosition = new Vector3(i == 0 ? -0.75f : 0.75f, 0.13f, -1.6f);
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
        _upsideDownSeconds = Transform.Up.Y < 0.3f && _car.SpeedInHour < 8 ? _upsideDownSeconds + Clock.DeltaTime : 0;
        Vector3 place = Transform.Position;
        if (_upsideDownSeconds > 2.5f || MathF.Abs(place.X) > Border || MathF.Abs(place.Z) > Border)
        {
            ReturnToRoad(place.Z);
        }
    }

    protected override void OnLateFrame()
    {
        float slip = MathF.Max(RaiseDust(0, _car.BL_Wheel!), RaiseDust(1, _car.BR_Wheel!));
        Sound(_car.BL_Wheel!.CurrentGroundConfig.GroundType == GroundType.Asphalt, slip);
    }

    /// <summary>Of one rear wheel. Gives how much it slips, 0 to 2.</summary>
    private float RaiseDust(int side, Wheel wheel)
    {
        if (!wheel.Hitting)
        {
            _prints[side].Lift();
            _dust[side].Rate = 0;
            return 0;
        }

        float slip = Math.Min(2, wheel.CurrentForwardSlip + (wheel.CurrentSidewaysSlip * 3));
        bool isOnRoad = wheel.CurrentGroundConfig.GroundType == GroundType.Asphalt;
        if (isOnRoad)
        {
            _prints[side].Lift();
        }
        else
        {
            _prints[side].Add(wheel.HitPoint, wheel.GetHit.Normal, Math.Clamp(0.55f + slip, 0, 1));
        }

        float dust = Math.Clamp((_car.SpeedInHour - 12) * 1.1f, 0, 70) + (slip * 55);
        _dust[side].Rate = isOnRoad ? Math.Max(0, slip - 0.7f) * 20 : dust;
        return slip;
    }

    private void Sound(bool isOnRoad, float slip)
    {
        _engine.SetParameter("RPM", _car.EngineRPM);
        _engine.SetParameter("Load", _car.CurrentAcceleration == 0 ? -0.2f : 0.8f);
        _road.Volume = isOnRoad && _car.VehicleIsGrounded ? 1 : 0;
        _sand.Volume = !isOnRoad && _car.VehicleIsGrounded ? 1 : 0;
        foreach (AudioEmitter tyres in (ReadOnlySpan<AudioEmitter>)[_sand, _road])
        {
            tyres.SetParameter("Speed", _car.SpeedInHour);
            tyres.SetParameter("Slip", slip);
        }
    }

    private void ReturnToRoad(float z)
    {
        (Vector3 place, float heading) = PlaceOnRoad(_land, Math.Clamp(z, -Border + 100, Border - 100));
        _car.UpdateTransform(place, Rotations.FromEuler(0, heading, 0));
        _car.ResettingVehicle();
        _upsideDownSeconds = 0;
        _prints[0].Lift();
        _prints[1].Lift();
    }

    private AudioEmitter AddSound(string path)
    {
        AudioEmitter emitter = SceneObject.AddComponent<AudioEmitter>();
        emitter.Event = path;
        emitter.Play();
        return emitter;
    }
}
