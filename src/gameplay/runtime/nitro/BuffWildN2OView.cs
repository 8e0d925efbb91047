using SceneToolkit;
using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Nitro without end, until the server's clock says that it is over.</summary>
public sealed class BuffWildN2OView : BuffView
{
    private bool _expired;

    private static N2ODataHolder? Nitro => Global.GetSystem<N2OSystem>()?.dataHolder;

    private long MillisecondsLeft => bindDataObject!.ExpireTimestampMs - TimeUtil.GetServerTimestamp();

    public override void OnInit(BuffInfoModelData? data)
    {
        base.OnInit(data);
        data?.ExpireTimestampMs.RegisterEvent(OnExpireTimestampMsChanged);
    }

    public override void OnStart()
    {
        base.OnStart();
        _expired = MillisecondsLeft < 0;
        if (!_expired)
        {
            Nitro?.StartInfiniteN2O(MillisecondsLeft / 1000f);
        }
    }

    public override void OnFixedUpdate(float dt)
    {
        base.OnFixedUpdate(dt);
        bool wasExpired = _expired;
        _expired = MillisecondsLeft < 0;
        if (_expired && !wasExpired)
        {
            Nitro?.StopInfiniteN2O();
        }
    }

    public override void OnRemove()
    {
        bindDataObject?.ExpireTimestampMs.RemoveEvent(OnExpireTimestampMsChanged);
        base.OnRemove();
    }

    private void OnExpireTimestampMsChanged(long pre, long cur) => Nitro?.StartInfiniteN2O(MillisecondsLeft / 1000f);
}
