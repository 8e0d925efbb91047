using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>All cars of the match: whose they are, the local player's own with everything that serves it, and the looks that cars borrow.</summary>
public partial class CarManager : Component
{
    private const string OwnCar = "Assets/Vantorra/BundleResources/Car/Car_Logic.prefab";
    private const string ComputerCar = "Assets/Vantorra/BundleResources/Car/Car_Logic_AI.prefab";
    private const string OtherCar = "Assets/Vantorra/BundleResources/Car/Car_Logic_Other.prefab";

    /// <summary>Seconds between looks at how far the car has come.</summary>
    private const float CheckInterval = 1;

    /// <summary>Metres after which what lies around the car is looked up again.</summary>
    private const float TriggerDistance = 10;

    private static CarManager? s_instance;

    private ICar? _car;
    private float _timeElapsed;
    private Vector3 _sampleCarPos;

    /// <summary>What serves the local player's car: its driver, cameras, rewind. Those below this object are found.</summary>
    public List<InitializePlayer> InitializeObjects = [];

    public CarManager() => Watching = new Watching(this);

    // Where the cars of each kind hang in the scene.
    public Transform? TransSelfPlayer;
    public Transform? TransOtherPlayers;
    public Transform? TransAIPlayers;
    public Transform? CarModelPoolParent;

    /// <summary>None outside a match.</summary>
    public static CarManager? Instance
    {
        get => s_instance ? s_instance : null;
        protected set => s_instance = value;
    }

    /// <summary>The local player's, while he has one.</summary>
    [Transient]
    public ICar? Car
    {
        get => _car.IsAlive() ? _car : null;
        set => _car = value;
    }

    public CarControllerInput? Input { get; private set; }

    public CameraController? CameraController { get; private set; }

    public CarRewind? CarRewind { get; private set; }

    [Transient]
    public Watching Watching { get; }

    public SelfPlayerView? selfPlayerView { get; protected set; }

    public Dictionary<Pid, PlayerView> otherPlayers { get; } = [];

    public Dictionary<Pid, PlayerView> allPlayers { get; } = [];

    public Dictionary<CarController, PlayerView> allPlayersByCarLogic { get; } = [];

    protected static PlayerModelData? selfData => DataUtils.MyData;

    public void AddPlayerView(PlayerView view)
    {
        allPlayers.TryAdd(view.Pid(), view);
        if (view is SelfPlayerView self)
        {
            selfPlayerView = self;
        }
        else
        {
            otherPlayers[view.Pid()] = view;
        }
    }

    public void RemovePlayerView(PlayerView view)
    {
        allPlayers.Remove(view.Pid());
        otherPlayers.Remove(view.Pid());
        if (selfPlayerView == view)
        {
            selfPlayerView = null;
        }
    }

    public CarController? LoadCarLogic(PlayerModelData data) => Load<CarController>(OwnCar, data);

    /// <summary>One car with two ways to move: driven here, or following what another client makes of it.</summary>
    public (AICarController? Car, CarSimulator? Simulator) LoadAICarLogic(PlayerModelData data)
    {
        AICarController? car = Load<AICarController>(ComputerCar, data);
        return (car, car?.GetComponent<CarSimulator>());
    }

    public CarSimulator? LoadOtherCarLogic(PlayerModelData data) => Load<CarSimulator>(OtherCar, data);

    public void UnLoadCarLogic(SceneObject? obj) => EngineObject.Destroy(obj);

    public void UnLoadOtherCarLogic(CarSimulator? simulator)
    {
        if (simulator)
        {
            EngineObject.Destroy(simulator.SceneObject);
        }
    }

    /// <summary>Makes a car the local player's.</summary>
    public void SetupCar(ICar car)
    {
        Car = car;
        foreach (InitializePlayer part in InitializeObjects)
        {
            part.Init(car);
        }

        car.IsPlayerVehicle = true;
        UpdateCurrentCarPos(car.LogicTransform.Position);
        UpdateCarAOI(FocusPid, car.LogicTransform.Position);
        Kernel.Event.Invoke(GameplayEvent.SETUP_CAR, car);
        if (car is CarController physical)
        {
            Kernel.Event.Invoke(new CarManagerSetupLocalCar(physical));
        }
    }

    /// <summary>Takes camera and wheel from the local player's car, if it still has them.</summary>
    public void LetOwnCarGo()
    {
        if (Car is not null)
        {
            UnInit();
        }
    }

    /// <summary>Lets the local player's car go.</summary>
    public void UnInit()
    {
        if (Car is { } car)
        {
            car.StopEngine();
            car.IsPlayerVehicle = false;
        }

        foreach (InitializePlayer part in InitializeObjects)
        {
            if (part)
            {
                part.UnInit();
            }
        }

        Car = null;
    }

    protected override void OnCreated()
    {
        Instance = this;
        foreach (InitializePlayer part in SceneObject.GetComponentsInChildren<InitializePlayer>())
        {
            if (!InitializeObjects.Contains(part))
            {
                InitializeObjects.Add(part);
            }
        }

        foreach (InitializePlayer part in InitializeObjects)
        {
            Input = part as CarControllerInput ?? Input;
            CameraController = part as CameraController ?? CameraController;
            CarRewind = part as CarRewind ?? CarRewind;
        }
    }

    protected override void OnFrame()
    {
        RefreshSurroundings();
        StepCarAOI();
        UpdatePools();
        LoadNextView();
    }

    protected override void OnDestroyed()
    {
        UnInit();
        if (s_instance == this)
        {
            s_instance = null;
        }
    }

    private static T? Load<T>(string location, PlayerModelData data) where T : Component
    {
        if (Kernel.Inst.Assets?.InstantiateSync(location) is not { } made)
        {
            return null;
        }

        made.GetOrAddComponent<CarData>().SetData(data);
        if (made.GetComponent<CarController>() is { } driven)
        {
            ForwardTouches(driven);
        }

        return made.GetComponent<T>();
    }

    private void RefreshSurroundings()
    {
        _timeElapsed += Clock.DeltaTime;
        if (_timeElapsed <= CheckInterval || (Car ?? Watching.WatchCar as ICar) is not { } car || !car.IsAlive())
        {
            return;
        }

        _timeElapsed = 0;
        Vector3 way = car.LogicTransform.Position - _sampleCarPos;
        if ((way.X * way.X) + (way.Z * way.Z) > TriggerDistance * TriggerDistance)
        {
            UpdateCurrentCarPos(car.LogicTransform.Position);
        }
    }

    internal void UpdateCurrentCarPos(Vector3 pos)
    {
        _timeElapsed = 0;
        _sampleCarPos = pos;
        Kernel.Event.Invoke(EventName.REFRESH_CAR_PACK_AOI, pos.X, pos.Z);
        Kernel.Event.Invoke(EventName.REFRESH_NEUTRAL_AOI, pos.X, pos.Z);
    }
}
