using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem.Model;

/// <summary>What of the hall outlives its panel: the cars on show.</summary>
public sealed class HallManager
{
    public readonly HallCarDisplays hallCarDisplays = new();

    public void FetchLoginData()
    {
    }

    /// <summary>Back to the sign-in, once whoever called has signed the player out.</summary>
    public async GameTask Logout()
    {
        Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection().CloseConnect();

        // In real time: a log-out must also end while the game stands still.
        await GameTask.DelayReal(0.001);
        GamingPeripheralSystem.Instance.EnterState<LoginModule>();
    }
}
