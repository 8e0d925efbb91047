using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How well the network answers, and what is left of the battery.</summary>
public sealed class BatteryItem : UIItem
{
    /// <summary>Shown as slow as can be.</summary>
    private const long BrokenMs = 1000;

    private TovanImage? _network;
    private TovanImage? _power;
    private TovanImage? _charge;

    public static bool GetBatteryChargingState() => Device.IsCharging;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _network = transform.GetComponentFromChild<TovanImage>("NetworkState");
        _power = transform.GetComponentFromChild<TovanImage>("Power1");
        _charge = transform.GetComponentFromChild<TovanImage>("Charge");
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen<long>(UIEventName.PingTimeUpdate, OnPingResponse);
        cacheRect!.Listen(EventName.GameConnectionError, NetworkError);
        OnPingResponse(GamingPeripheralSystem.Instance.GetModule<CommonModule>()?.GetHeartBeatRespnseMs() ?? 0);
    }

    public void OnPingResponse(long responseMs)
    {
        if (_network)
        {
            _network.Sprite = UIUtils.GetNetWorkState(responseMs);
        }

        _charge.SetActive(GetBatteryChargingState());
        if (_power)
        {
            _power.Sprite = UIUtils.GetBatteryPower(Device.BatteryLevel * 100);
            _power.FillAmount = Device.BatteryLevel;
        }
    }

    public void NetworkError() => OnPingResponse(BrokenMs);
}
