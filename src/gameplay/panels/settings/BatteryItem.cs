using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How good the line to the servers is, and how full the battery.</summary>
public class BatteryItem : UIItem
{
    /// <summary>Milliseconds; as bad as it looks.</summary>
    private const int BrokenLine = 1000;

    private TovanImage? NetworkState;
    private TovanImage? BatteryPower1;
    private TovanImage? BatteryCharge;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        NetworkState = transform.GetComponentFromChild<TovanImage>("NetworkState");
        BatteryPower1 = transform.GetComponentFromChild<TovanImage>("Power1");
        BatteryCharge = transform.GetComponentFromChild<TovanImage>("Charge");
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen<long>(EventName.PING_TIME_UPDATE, OnPingResponse);
        cacheRect!.Listen<long>(UIEventName.PingTimeUpdate, OnPingResponse);
        cacheRect!.Listen(EventName.GameConnectionError, NetworkError);
        OnPingResponse(FirstPing());
    }

    /// <param name="responseMs">Milliseconds to the server and back.</param>
    public void OnPingResponse(long responseMs)
    {
        float level = Device.BatteryLevel * 100;
        NetworkState!.Sprite = UIUtils.GetNetWorkState(responseMs);
        BatteryCharge!.SceneObject.SetActive(GetBatteryChargingState());
        BatteryPower1!.Sprite = UIUtils.GetBatteryPower(level);
        BatteryPower1.FillAmount = level / 100;
    }

    public void NetworkError() => OnPingResponse(BrokenLine);

    public static bool GetBatteryChargingState() => Device.IsCharging;

    protected virtual long FirstPing() => Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetCurPingMs() ?? BrokenLine;
}
