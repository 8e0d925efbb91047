using System.Numerics;
using cfg;
using SceneToolkit;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.GoodGood;

/// <summary>Scores how the player drives. Points gather in a cycle, stunts multiply them, and a crash or idle hands end it.</summary>
public sealed class GoodGoodSystem : MonoSingleton<GoodGoodSystem>
{
    public const uint MaxScore = 99_999_999;

    /// <summary>km/h.</summary>
    private const float SlowestDrift = 15;

    /// <summary>The share of the speed that leads aside: 12 degrees.</summary>
    private const float LeastSlide = 0.2f;

    /// <summary>Metres a second, each second; half of what gravity does.</summary>
    private const float LeastFall = -5;
    private const int MostCarriedSteps = 3;

    /// <summary>Metres in one step. More is no drive, but a car that was put elsewhere.</summary>
    private const float LongestStep = 4;

    /// <summary>What is left of the speed after a hit that throws the car round.</summary>
    private const float ThrownKmhRate = 0.75f;

    private readonly Dictionary<GoodGoodMulKey, MultiplyScorerConfig> _rows = [];
    private MultiplyScorer[] _multiplyScorers = [];
    private DriverWatch? _driver;
    private NetworkScorer? _networkScorer;
    private NetworkUploader? _networkUploader;
    private float _cycleEndTime = -1;
    private bool _coolDowning;
    private bool _isCheckingHit;
    private bool _isSliding;

    /// <summary>A crash has thrown the car round: that slide is not the driver's own.</summary>
    private bool _isThrown;
    private float _lastFall;
    private int _carriedSteps;
    private Vector3? _lastPlace;

    /// <summary>Free roam: seconds after a cycle in which no other can begin.</summary>
    public float cooldown = 3;

    /// <summary>The share of its speed that a car must keep after a hit.</summary>
    public float stopKmhRate = 0.4f;

    /// <summary>Seconds between a hit and the look at the speed.</summary>
    public float tinyTime = 0.1f;

    /// <summary>Free roam: seconds for which a cycle goes on without new points.</summary>
    public float coyoteTime = 5;

    public float maxMulScore = 100;

    /// <summary>Points for each second of drifting.</summary>
    public float basePoint = 1000;

    /// <summary>Seconds without any input that end a cycle.</summary>
    public float inputTimeLimit = 5;

    /// <summary>Seconds with one and the same input that end a cycle. Long: a held key is the same input.</summary>
    public float sameInputTimeLimit = 20;

    /// <summary>Whether a cycle runs, and whether the one that ended was the best.</summary>
    public event Action<bool, bool>? OnScoringState;

    public event OnScoringDelegate? OnScoringData;

    public event Action<GoodGoodMulKey>? OnNewMul;

    public event Action? OnCollisionStop;

    public event Action? OnCycleBegin;

    /// <summary>The cycle's points can still be read.</summary>
    public event Action? OnCycleEnd;

    public event Action? OnScoreDataInit;

    public delegate void OnScoringDelegate(uint curBase, float curMul, uint addedBase, float addedMul, uint curCalcScore);

    /// <summary>None while the player has none.</summary>
    [Transient]
    public CarController? localCar { get; private set; }

    [Transient]
    public bool scoring { get; private set; }

    [Transient]
    public uint currentBaseScore { get; private set; }

    [Transient]
    public float currentMulScore { get; private set; } = 1;

    [Transient]
    public uint totalScore { get; private set; }

    [Transient]
    public uint historyMaxScore { get; private set; }

    /// <summary>Off after too long without a change of input.</summary>
    [Transient]
    public bool canEnterCycle { get; set; } = true;

    /// <summary>Whether the car slides sideways, in this physics step.</summary>
    [Transient]
    public bool IsDrifting { get; private set; }

    /// <summary>Whether it flies, in this physics step. A car that lies on its roof doesn't.</summary>
    [Transient]
    public bool IsFlying { get; private set; }

    /// <summary>There cycles end by themselves, and stunts bring points of their own.</summary>
    [Transient]
    public bool isFreeRoam { get; set; }

    /// <summary>Whether sliding earns points, in this physics step: not for idle hands, nor in the pause after a run. A convoy earns them with its leader.</summary>
    public bool EarnsByDrifting { get; private set; }

    /// <summary>Where the last flight began; none for a car that was put into the air.</summary>
    public Vector3? TakeOff { get; private set; }

    /// <summary>Whether a flight has ended in this physics step.</summary>
    public bool HasLanded { get; private set; }

    [Transient]
    public BesideCars Beside { get; } = new();

    public uint FinalScore => CalFinalScore(currentBaseScore, currentMulScore);

    /// <summary>The player follows somebody whose stunts count for him too.</summary>
    public bool remoteControl => _networkScorer?.following == true;

    /// <summary>Points and stunts count now. In a convoy the leader's pause holds for all, and nothing comes from him in it.</summary>
    internal bool IsOpen => canEnterCycle && !(_coolDowning && isFreeRoam && !remoteControl);

    public static uint CalFinalScore(uint baseScore, float mulScore) => (uint)Math.Min(baseScore * (double)mulScore, MaxScore);

    public MultiplyScorerConfig? GetConfig(GoodGoodMulKey key)
    {
        if (!_rows.TryGetValue(key, out MultiplyScorerConfig? row) && Core.Inst.GetModule<IGameplayConfig>()?.Tables.GoodGoodTable.GetOrDefault(key) is { } found)
        {
            _rows.Add(key, row = found);
        }

        return row;
    }

    public void Setup(CarController? car)
    {
        Release();
        localCar = car;
        (_lastPlace, TakeOff, IsFlying) = (null, null, false);
        if (car is null)
        {
            return;
        }

        _driver = new DriverWatch(this);
        _networkUploader = new NetworkUploader(this);
        if (isFreeRoam)
        {
            _networkScorer = new NetworkScorer(this);
        }

        car.CollisionAction += OnCarCollision;
        foreach (MultiplyScorer scorer in _multiplyScorers)
        {
            scorer.OnInit(this);
        }
    }

    public void InitScoreData(uint total, uint best)
    {
        totalScore = total;
        historyMaxScore = best;
        OnScoreDataInit?.Invoke();
    }

    /// <summary>Points without a stunt. The first ones begin a cycle.</summary>
    public void AddScore(uint added)
    {
        if (!IsOpen)
        {
            return;
        }

        if (!scoring)
        {
            scoring = true;
            currentBaseScore = 0;
            currentMulScore = 1;
            _driver?.OnCycleBegin();
            OnScoringState?.Invoke(true, false);
            OnCycleBegin?.Invoke();
        }

        Prolong();
        uint before = currentBaseScore;
        currentBaseScore = Math.Min(before + added, MaxScore);
        OnScoringData?.Invoke(currentBaseScore, currentMulScore, currentBaseScore - before, 0, FinalScore);
    }

    /// <returns>Whether the stunt counts.</returns>
    public bool AddMul(GoodGoodMulKey key)
    {
        if (!IsOpen || GetConfig(key) is not { } row)
        {
            return false;
        }

        if (isFreeRoam)
        {
            if (row.BaseScore > 0)
            {
                AddScore((uint)row.BaseScore);
            }

            if (!scoring)
            {
                return false;
            }

            Prolong();
        }

        currentMulScore = Math.Clamp(currentMulScore + row.Mul, 1, Math.Max(1, maxMulScore));
        OnNewMul?.Invoke(key);
        OnScoringData?.Invoke(currentBaseScore, currentMulScore, 0, row.Mul, FinalScore);
        return true;
    }

    /// <summary>Counts what has been scored so far, before the player leaves.</summary>
    public void EndCycle()
    {
        if (scoring)
        {
            StopCycle();
        }
    }

    public void StopCycle()
    {
        scoring = EarnsByDrifting = false;
        uint final = FinalScore;
        totalScore += final;
        bool isBest = final > historyMaxScore;
        historyMaxScore = Math.Max(historyMaxScore, final);
        OnScoringState?.Invoke(false, isBest);
        OnCycleEnd?.Invoke();
        currentBaseScore = 0;
        currentMulScore = 1;
        CoolDown().Forget();
    }

    protected override void OnInit()
    {
        _multiplyScorers = SceneObject.GetComponentsInChildren<MultiplyScorer>(includeInactive: true);
        this.Listen<CarManagerSetupLocalCar>(setup => Setup(setup.Car));
        this.Listen<LocalPlayerCarOut>(_ => Setup(null));
    }

    protected override void OnDispose() => Release();

    protected override void OnPhysicsStep()
    {
        if (!localCar)
        {
            return;
        }

        float dt = Clock.FixedStep;
        if (isFreeRoam)
        {
            _networkScorer!.OnUpdate(dt);
            _networkUploader!.OnUpdate(dt);
        }

        // Also in a pause: what begins in it may end after it.
        Watch(localCar, dt);
        if (isFreeRoam)
        {
            if (_coolDowning && !remoteControl)
            {
                return;
            }

            if (scoring && Clock.Time >= _cycleEndTime)
            {
                StopCycle();
                return;
            }

            if (remoteControl)
            {
                canEnterCycle = true;
                return;
            }
        }

        Beside.Update(localCar);
        EarnsByDrifting = _driver!.OnUpdate(dt);
        foreach (MultiplyScorer scorer in _multiplyScorers)
        {
            scorer.OnUpdate(dt);
        }
    }

    /// <summary>SPEED: looked at once for all who want to know.</summary>
    private void Watch(CarController car, float dt)
    {
        bool wasFlying = IsFlying;
        if (remoteControl || car.IsCarried)
        {
            // His own car waits unseen, or is being put back: sliding and flying then are not his.
            _isSliding = IsDrifting = IsFlying = HasLanded = false;
            TakeOff = _lastPlace = null;
            return;
        }

        Vector3 place = car.Transform.Position;
        if (_lastPlace is { } last && Vector3.DistanceSquared(place, last) > LongestStep * LongestStep)
        {
            TakeOff = _lastPlace = null;
        }

        _isSliding = Slides(car);
        _isThrown &= _isSliding;

        // None begins while a hit is still being judged.
        IsDrifting = _isSliding && !_isThrown && (IsDrifting || !_isCheckingHit);
        IsFlying = Flies(car, dt);
        HasLanded = wasFlying && !IsFlying;
        if (IsFlying && !wasFlying)
        {
            TakeOff = _lastPlace;
            foreach (MultiplyScorer scorer in _multiplyScorers)
            {
                scorer.OnTakeOff();
            }
        }

        _lastPlace = place;
    }

    /// <summary>A drift begins when a tyre gives way, and lasts until the car goes where it points: a tyre that only flickers would make many drifts of one.</summary>
    private bool Slides(CarController car)
    {
        Vector3 velocity = car.RB.Velocity;
        return HasSideSlip(car)
            || (_isSliding && car.VehicleIsGrounded && car.SpeedInHour > SlowestDrift && MathF.Abs(Vector3.Dot(velocity, car.Transform.Right)) > LeastSlide * velocity.Length());
    }

    /// <summary>Nothing carries the car: it falls freely.</summary>
    private bool Flies(CarController car, float dt)
    {
        float fall = car.RB.Velocity.Y;
        bool isFalling = (fall - _lastFall) / dt < LeastFall;
        _lastFall = fall;
        _carriedSteps = isFalling ? 0 : _carriedSteps + 1;
        return !car.VehicleIsGrounded && _carriedSteps <= MostCarriedSteps;
    }

    private static bool HasSideSlip(CarController car)
    {
        foreach (Wheel wheel in car.Wheels)
        {
            if (wheel.HasSideSlip)
            {
                return true;
            }
        }

        return false;
    }

    private void Prolong() => _cycleEndTime = MathF.Max(_cycleEndTime, (float)Clock.Time + coyoteTime);

    private async GameTask CoolDown()
    {
        _coolDowning = true;
        await GameTask.Delay(cooldown, DestroyToken);
        _coolDowning = false;
    }

    private void OnCarCollision(VehicleController car, Contact contact)
    {
        // What is there to be smashed costs nothing, and a follower has his leader's luck.
        if (!_isCheckingHit && !remoteControl && contact.OtherLayer != Tovan.Vantorra.LogicDefines.Consts.Layers.EnvironmentItem && contact.OtherLayer != Tovan.Vantorra.LogicDefines.Consts.Layers.EnvironmentItemFragment)
        {
            CheckHit(car.SpeedInHour).Forget();
        }
    }

    private async GameTask CheckHit(float kmh)
    {
        _isCheckingHit = true;
        await GameTask.Delay(tinyTime, DestroyToken);
        _isCheckingHit = false;
        if (remoteControl || !localCar)
        {
            return;
        }

        _isThrown |= localCar.SpeedInHour < kmh * ThrownKmhRate;
        if (scoring && localCar.SpeedInHour < kmh * stopKmhRate)
        {
            OnCollisionStop?.Invoke();
            StopCycle();
        }
    }

    private void Release()
    {
        if (localCar is { } car)
        {
            car.CollisionAction -= OnCarCollision;
            localCar = null;
        }

        _networkScorer?.Dispose();
        _networkUploader?.Dispose();
        (_networkScorer, _networkUploader) = (null, null);
        foreach (MultiplyScorer scorer in _multiplyScorers)
        {
            scorer.Dispose();
        }
    }
}
