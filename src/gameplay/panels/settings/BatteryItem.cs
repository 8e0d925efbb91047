using Tovan.Core;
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

    private BatteryParts _parts = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new BatteryParts(transform);
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen(EventName.PING_TIME_UPDATE, OnPingResponse);
        cacheRect!.Listen(UIEventName.PingTimeUpdate, OnPingResponse);
        cacheRect!.Listen(EventName.GameConnectionError, NetworkError);
        OnPingResponse(FirstPing());
    }

    /// <param name="responseMs">Milliseconds to the server and back.</param>
    public void OnPingResponse(long responseMs)
    {
        float level = Device.BatteryLevel * 100;
        _parts.NetworkState.Sprite = UIUtils.GetNetWorkState(responseMs);
        _parts.Charge.SceneObject.SetActive(GetBatteryChargingState());
        _parts.Power1.Sprite = UIUtils.GetBatteryPower(level);
        _parts.Power1.FillAmount = level / 100;
    }

    public void NetworkError() => OnPingResponse(BrokenLine);

    public static bool GetBatteryChargingState() => Device.IsCharging;

    protected virtual long FirstPing() => Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetCurPingMs() ?? BrokenLine;
}
