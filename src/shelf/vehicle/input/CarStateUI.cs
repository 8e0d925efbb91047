using System.Numerics;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>The dashboard: speed, gear, revs, turbo, boost, what the helps do, and which parts are damaged.</summary>
public sealed class CarStateUI : InitializePlayer
{
    private const float RevsRate = 15;
    private const float IconFadeRate = 10;

    /// <summary>Seconds between two speeds.</summary>
    public float UpdateSpeedTime;

    public Text? CurrentSpeedText;
    public Text? CurrentGearText;
    public Text? MeasurementUnits;
    public Image? GearCircleImage;
    public Image? ArrowImage;
    public Transform? ArrowRotateTransform;
    public Image? FillTachometrImage;

    // Degrees and shares at rest and at full revs.
    public float ZeroRpmArrowAngle;
    public float MaxRpmArrowAnle;
    public float ZeroRpmFill;
    public float MaxRpmFill = 1;
    public Colour LowRpmColor = Colour.White;
    public Colour MediumRpmColor = Colour.White;
    public Colour HighRpmColor = Colour.White;

    /// <summary>Per second.</summary>
    public float ChangeColorSpeed = 10;

    public SceneObject? TurboStateGO;
    public Transform? TurboArrowTransform;
    public float ZeroTurboAngle;
    public float MaxTurboAngle = -90;
    public SceneObject? BoostStateGO;
    public Image? BoostFillImage;
    public float ZeroBoostFillAmount;
    public float MaxBoostFillAmount = 1;
    public Image? ABSIcon;
    public Image? TCSIcon;
    public Image? HandbrakeIcon;

    /// <summary>Copied for each wheel.</summary>
    public Image? WheelImageRef;

    public Image? EngineImage;
    public Colour FullHPPartColor = Colour.White;
    public Colour HightHPPartColor = Colour.White;
    public Colour LowHPPartColor = Colour.White;
    public Colour DeadPartColor = Colour.White;

    /// <summary>From the car's middle to the farthest wheel, as shown.</summary>
    public float MaxLocalDistanceBetweenWheels = 20;

    private readonly List<(DamageableObject Part, Action<float> Handler)> _parts = [];
    private readonly List<SceneObject> _wheelImages = [];
    private int _shownGear;
    private float _speedTimer;
    private float _revs;
    private float _fade = 1;
    private Colour _fadeFrom;
    private Colour? _revsColour;

    public override void UnInit()
    {
        foreach ((DamageableObject part, Action<float> handler) in _parts)
        {
            part.OnChangeHealthAction -= handler;
        }

        _parts.Clear();
        _wheelImages.ForEach(static i => Destroy(i));
        _wheelImages.Clear();
        base.UnInit();
    }

    protected override void Init(CarController car)
    {
        base.Init(car);
        TurboStateGO?.SetActive(car.Engine.EnableTurbo);
        BoostStateGO?.SetActive(car.Engine.EnableBoost);
        ShowWheels(car);
        EngineImage?.SceneObject.SetActive(car.EngineDamageableObject);
        Watch(car.EngineDamageableObject, EngineImage);
        foreach (Image? icon in (ReadOnlySpan<Image?>)[HandbrakeIcon, ABSIcon, TCSIcon])
        {
            Light(icon, isOn: false, 1);
        }
    }

    protected override void OnCreated()
    {
        if (MeasurementUnits)
        {
            MeasurementUnits.Value = "kmh";
        }
    }

    protected override void OnFrame()
    {
        if (carController is not { } car || !car)
        {
            return;
        }

        float dt = Clock.DeltaTime;
        _speedTimer -= dt;
        if (_speedTimer <= 0 && CurrentSpeedText)
        {
            _speedTimer = UpdateSpeedTime;
            CurrentSpeedText.Value = NumberCache.Get(MathEx.RoundToInt(car.SpeedInHour));
        }

        ShowGear(car.InChangeGear ? 0 : car.CurrentGear);
        ShowRevs(car, dt);
        Turn(TurboArrowTransform, ZeroTurboAngle, MaxTurboAngle, car.CurrentTurbo);
        Fill(BoostFillImage, ZeroBoostFillAmount, MaxBoostFillAmount, car.Engine.BoostAmount > 0 ? car.BoostAmount / car.Engine.BoostAmount : 0);
        Light(HandbrakeIcon, car.InHandBrake, dt * IconFadeRate);
        Light(ABSIcon, car.ABSIsActive, dt * IconFadeRate);
        Light(TCSIcon, car.Steer.TCS > 0 && car.TCSMultiplayer < 1, dt * IconFadeRate);
    }

    protected override void OnDestroyed() => UnInit();

    private static void Turn(Transform? needle, float from, float to, float share)
    {
        if (needle)
        {
            needle.LocalEulerAngles = new Vector3(0, 0, MathEx.Lerp(from, to, share));
        }
    }

    private static void Fill(Image? gauge, float from, float to, float share)
    {
        if (gauge)
        {
            gauge.FillAmount = MathEx.Lerp(from, to, share);
        }
    }

    private static void Light(Image? icon, bool isOn, float fade)
    {
        if (icon)
        {
            icon.Colour = icon.Colour with { A = isOn ? 1 : MathEx.MoveTowards(icon.Colour.A, 0, fade) };
        }
    }

    private void ShowGear(int gear)
    {
        if (gear != _shownGear && CurrentGearText)
        {
            _shownGear = gear;
            CurrentGearText.Value = gear < 0 ? "R" : gear == 0 ? "N" : NumberCache.Get(gear);
        }
    }

    private void ShowRevs(CarController car, float dt)
    {
        _revs += ((car.EngineRPM / car.Engine.MaxRPM) - _revs) * Smoothing.Part(RevsRate, dt);
        Turn(ArrowRotateTransform, ZeroRpmArrowAngle, MaxRpmArrowAnle, _revs);
        Fill(FillTachometrImage, ZeroRpmFill, MaxRpmFill, _revs);
        float left = car.Engine.CutOffRPM - car.EngineRPM;
        Colour wanted = left < 300 ? HighRpmColor : left < 1500 ? MediumRpmColor : LowRpmColor;
        if (wanted != _revsColour)
        {
            (_revsColour, _fadeFrom, _fade) = (wanted, CurrentGearText ? CurrentGearText.Colour : wanted, 0);
        }

        if (_fade < 1)
        {
            _fade = MathF.Min(1, _fade + (dt * ChangeColorSpeed));
            Colour now = Colour.Lerp(_fadeFrom, wanted, _fade);
            foreach (Graphic? graphic in (ReadOnlySpan<Graphic?>)[CurrentGearText, GearCircleImage, ArrowImage])
            {
                if (graphic)
                {
                    graphic.Colour = now;
                }
            }
        }
    }

    /// <summary>The car from above.</summary>
    private void ShowWheels(CarController car)
    {
        if (!WheelImageRef)
        {
            return;
        }

        Vector3[] places = [.. car.Wheels.Select(w => car.Transform.InverseTransformPoint(w.Transform.Position))];
        float scale = MaxLocalDistanceBetweenWheels / MathF.Max(places.Select(static p => p.Length()).DefaultIfEmpty().Max(), 0.1f);
        for (int i = 0; i < places.Length; i++)
        {
            SceneObject copy = SceneObject.Instantiate(WheelImageRef.SceneObject, WheelImageRef.Transform.Parent);
            copy.Name = $"{WheelImageRef.Name}_{i}";
            copy.SetActive(true);
            copy.Transform.LocalPosition = new Vector3(places[i].X, places[i].Z, 0) * scale;
            _wheelImages.Add(copy);
            Watch(car.Wheels[i].GetComponent<DamageableObject>(), copy.GetComponent<Image>());
        }

        WheelImageRef.SceneObject.SetActive(false);
    }

    private void Watch(DamageableObject? part, Image? image)
    {
        if (!part || !image)
        {
            return;
        }

        Action<float> handler = _ => image.Colour = part.HealthPercent >= 1 ? FullHPPartColor
            : part.HealthPercent <= 0 ? DeadPartColor : Colour.Lerp(LowHPPartColor, HightHPPartColor, part.HealthPercent);
        handler(0);
        part.OnChangeHealthAction += handler;
        _parts.Add((part, handler));
    }
}
