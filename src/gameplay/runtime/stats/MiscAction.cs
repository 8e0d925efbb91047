using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells what players do beside driving.</summary>
internal sealed class MiscAction
{
    private readonly Lifetime _match = new();

    public void Begin(CarController car)
    {
        void Tell(GameEvent press, string action) => _match.Listen(press, () => InGameTrackUtil.MiscAction(car.Uid(), action));

        Tell(EventName.QUICK_MESSAGE_FROM_BOX, "短语");
        _match.Listen(GameplayEvent.QUICK_MESSAGE_FROM_RESPOND, _ => InGameTrackUtil.MiscAction(car.Uid(), "快捷短语"));
        Tell(EventName.SWITCH_MINIMAP_ORIENTATION, "切换指向");
        Tell(EventName.OPEN_MINIMAP_PANEL, "大地图");
        Tell(EventName.BUY_CAR_FROM_SHOP_PANEL, "商店买车");
    }

    public void End() => _match.End();
}
