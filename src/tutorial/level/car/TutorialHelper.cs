using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;

namespace Vantorra.Logic.Tutorial;

/// <summary>Makes a car of the lessons drive and look like one of the game's models.</summary>
public static class TutorialHelper
{
    public const int VersionFlag = 1;

    public static void SetCarParam(CarController car, int carId)
    {
        if (Find(carId) is { } model)
        {
            car.ApplyCarParameter(Core.Inst.Assets!.Load<CarParameter>($"Assets/Vantorra/Configs/Car/V{VersionFlag}/{LastPart(model.CarParameterPath)}"));
        }
        else
        {
            Core.Log.Error("CarParameterConfig not found for carId {0}", carId);
        }
    }

    /// <summary>The former look of the car goes.</summary>
    public static void SetCarView(CarController car, int carID, Transform parent, bool isPlayer)
    {
        if (Find(carID) is not { } model)
        {
            Core.Log.Error("Car view config not found for car id {0}", carID);
            return;
        }

        if (Core.Inst.Assets!.InstantiateSync(GetCarViewLocation(model.CarViewPath), parent)?.GetComponent<CarView>() is { } view)
        {
            CarView? former = car.CarView;
            view.CarId = carID;
            car.BindView(view, enableLOD: false, isSelf: true);
            EngineObject.Destroy(former.OrNone()?.SceneObject);
            view.SceneObject.SetLayerInSubtree(isPlayer ? Layers.CarBody : Layers.Default);
        }
    }

    public static string GetCarViewLocation(string carPath)
    {
        string file = LastPart(carPath);
        return $"Assets/Vantorra/BundleResources/Car/View/{file.Split('.')[0].Replace("_View", "", StringComparison.Ordinal)}/{file}";
    }

    private static cfg.CarConfig? Find(int carId) => Core.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(carId);

    private static string LastPart(string path) => path[(path.LastIndexOf('/') + 1)..];
}
