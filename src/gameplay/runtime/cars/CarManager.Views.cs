using cfg;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Model;
using EngineLayers = Tovan.Engine.Layers;

namespace Tovan.Vantorra.GamePlay;

/// <content>What cars look like and how they drive. Looks are costly to make, so each model keeps some that nobody wears.</content>
public partial class CarManager
{
    private const string Settings = "Assets/Vantorra/Configs/";
    private const int MostIdleViews = 5;
    private const float IdleSeconds = 10;
    private const int versionMax = 3;

    private readonly Dictionary<int, ObjectPool<SceneObject>> _carViewPool = [];
    private readonly Queue<LoadTask> _loadCarViewQueue = [];
    private int versionFlag;

    /// <summary>Where the looks of all cars are.</summary>
    internal static IEnumerable<string> Looks =>
        Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.DataList.Select(static car => GetCarViewLocation(car.CarViewPath)) ?? [];

    public CarView? GetCarView(PlayerModelData data) => GetCarView(data.CarId, data.Uid);

    public CarView? GetCarView(int carId, int uid)
    {
        if (PoolFor(carId) is not { } pool)
        {
            return null;
        }

        SceneObject view = pool.Get();
        if (selfData is { } self && self.Uid == uid)
        {
            view.SetLayerInSubtree(EngineLayers.CarBody);
        }

        return view.GetComponent<CarView>();
    }

    public bool TryGetCarView(PlayerModelData data, out CarView? carView) => carView = GetCarView(data);

    /// <summary>In its turn: one car a frame gets its look.</summary>
    public async GameTask<(bool Found, CarView? View)> TryGetCarViewAsync(PlayerModelData data, CancellationToken token)
    {
        LoadTask task = new(data.CarId, data.Uid, token);
        _loadCarViewQueue.Enqueue(task);
        try
        {
            await GameTask.Until(() => task.Done, token);
        }
        catch (OperationCanceledException)
        {
            // It may have come just before.
            CarView? late = task.Result;
            ReleaseCarView(ref late);
            throw;
        }

        return (task.Result, task.Result);
    }

    public void ReleaseCarView(ref CarView? carView)
    {
        if (!carView || !_carViewPool.TryGetValue(carView.CarId, out ObjectPool<SceneObject>? pool))
        {
            return;
        }

        SceneObject view = carView.SceneObject;
        view.Name = $"Car_{carView.CarId}";
        view.Transform.SetParent(CarModelPoolParent);
        view.SetLayerInSubtree(EngineLayers.Default);
        carView = null;
        pool.Release(view);
    }

    public CarParameter? GetCarParameterVersion(PlayerModelData data, bool useAIParameter) => GetCarParameterVersion(data.CarId, useAIParameter);

    public CarParameter? GetCarParameterVersion(int carId, bool useAIParameter)
    {
        if (FindCar(carId) is not { } car)
        {
            return null;
        }

        string file = FileOf(car.CarParameterPath);
        string location = useAIParameter
            ? $"{Settings}Car/CarForAI/{file.Replace(".asset", "_AI.asset", StringComparison.Ordinal)}"
            : $"{Settings}Car/V{versionFlag + 1}/{file}";
        return Kernel.Inst.Assets!.Load<CarParameter>(location);
    }

    /// <summary>Goes on to the next of the settings that can be compared.</summary>
    public void RepeatVersion() => versionFlag = (versionFlag + 1) % versionMax;

    private static string FileOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    private static string GetCarViewLocation(string carPath)
    {
        string file = FileOf(carPath);
        return $"Assets/Vantorra/BundleResources/Car/View/{file.Split('.')[0].Replace("_View", "", StringComparison.Ordinal)}/{file}";
    }

    private static cfg.CarConfig? FindCar(int carId)
    {
        cfg.CarConfig? car = KnownCars.Find(carId);
        if (car is null)
        {
            Kernel.Log.Error($"不存在car_id为{carId}的配置项");
        }

        return car;
    }

    private ObjectPool<SceneObject>? PoolFor(int carId)
    {
        if (_carViewPool.TryGetValue(carId, out ObjectPool<SceneObject>? pool))
        {
            return pool;
        }

        if (FindCar(carId) is not { } car || Kernel.Inst.Assets!.Load<SceneObject>(GetCarViewLocation(car.CarViewPath)) is not { } template)
        {
            return null;
        }

        pool = new ObjectPool<SceneObject>(
            () => Make(template, carId), static view => view.SetActive(true), static view => view.SetActive(false), static view => Destroy(view), defaultCapacity: 2, maxSize: MostIdleViews);
        pool.SetExpiration(IdleSeconds);
        return _carViewPool[carId] = pool;
    }

    private SceneObject Make(SceneObject template, int carId)
    {
        SceneObject made = SceneObject.Instantiate(template, CarModelPoolParent);
        CarView view = made.GetComponent<CarView>()!;
        view.CarId = carId;
        view.OnNoCarUse = () => _carViewPool[carId].Release(made);
        return made;
    }

    private void UpdatePools()
    {
        foreach (ObjectPool<SceneObject> pool in _carViewPool.Values)
        {
            pool.OnUpdate(Clock.DeltaTime);
        }
    }

    private void LoadNextView()
    {
        while (_loadCarViewQueue.TryDequeue(out LoadTask? task))
        {
            if (!task.Token.IsCancellationRequested)
            {
                task.Result = GetCarView(task.CarId, task.Uid);
                task.Done = true;
                return;
            }
        }
    }

    private sealed class LoadTask(int carId, int uid, CancellationToken token)
    {
        public int CarId { get; } = carId;

        public int Uid { get; } = uid;

        public CancellationToken Token { get; } = token;

        public bool Done { get; set; }

        public CarView? Result { get; set; }
    }
}
