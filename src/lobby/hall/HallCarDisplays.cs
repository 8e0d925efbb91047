using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

namespace Tovan.Vantorra.GamingPeripheralSystem.Model;

/// <summary>The cars that stand in the hall.</summary>
public sealed class HallCarDisplays
{
    private SceneObject? _ownCar;
    private int _ownCarId;

    /// <summary>Puts the player's car onto its stand; the same car stays as it is.</summary>
    public void Show()
    {
        int id = GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!.DisplayedCar;
        if ((_ownCar && id == _ownCarId) || SceneObject.Find("OneCarPosition") is not { } stand)
        {
            return;
        }

        Dispose();
        if (Core.Core.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(id) is { } car
            && Core.Core.Inst.Assets!.Load<SceneObject>(LocationOf(car.CarViewPath)) is { } view)
        {
            _ownCar = SceneObject.Instantiate(view, stand.Transform);
            _ownCarId = id;
        }
    }

    public void Dispose()
    {
        EngineObject.Destroy(_ownCar);
        _ownCar = null;
    }

    /// <summary>The table names a file, which lies in a folder of its car.</summary>
    private static string LocationOf(string carViewPath)
    {
        string file = carViewPath[(carViewPath.LastIndexOf('/') + 1)..];
        return $"Assets/Vantorra/BundleResources/Car/View/{file.Split('.')[0].Replace("_View", "", StringComparison.Ordinal)}/{file}";
    }
}
