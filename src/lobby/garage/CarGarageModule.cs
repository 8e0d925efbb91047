using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's cars.</summary>
public sealed class CarGarageModule : BaseSubModule
{
    public override string GetModuleName() => nameof(CarGarageModule);

    /// <summary>Calls back also when the list cannot be had.</summary>
    public void UpdateCarGarageList(Action? callback) =>
        HomeDataManager.Inst.ReqFetchCarGarageList(new FetchCarGarageListCs(), _ => callback?.Invoke(), (_, _, _) => callback?.Invoke());

    /// <summary>Calls back also when nothing can be learned.</summary>
    public void OnFetchUnlockGameModeInfo(Action? callback) =>
        HomeDataManager.Inst.ReqUnlockGame(new UnlockGameCs(), _ => callback?.Invoke(), (_, _, _) => callback?.Invoke());

    public bool IsFavorite(int carId) => false;

    public bool IsUnlock(int carId) => false;

    public void ClearLightMap()
    {
    }
}
