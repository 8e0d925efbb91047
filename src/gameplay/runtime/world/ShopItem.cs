using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A shop: who stops there may buy a car.</summary>
public sealed class ShopItem : InteractItem
{
    /// <summary>Metres.</summary>
    private const float LeastReach = 20;

    /// <summary>What calls drivers to it from afar.</summary>
    private const string Lights = "Look/Lights";

    public override EInteractItem ItemType => EInteractItem.Shop;

    /// <summary>Where cars leave the shop.</summary>
    [Transient]
    public ShopBornPoint[] BornPoints { get; set; } = [];

    /// <summary>What it has offered to whom.</summary>
    [Transient]
    public Dictionary<int, ShopHistoryInfoModelData>? ShoppingHistory { get; set; }

    public override void ShowInteraction(CarController? car)
    {
        if (IsSelfCar(car))
        {
            base.ShowInteraction(car);
            Kernel.Event.Invoke(GameplayEvent.ShowShopInteractUI, true, this);
        }
    }

    public override void OnInteracting(CarController? car)
    {
        // Whoever starts here was put down before anybody knew whose car it is.
        if (!IsInteracting)
        {
            ShowInteraction(car);
        }
    }

    public override void HideInteraction(CarController? car)
    {
        if (IsSelfCar(car))
        {
            base.HideInteraction(car);
            Kernel.Event.Invoke(GameplayEvent.ShowShopInteractUI, false, this);
        }
    }

    /// <summary>It sells nothing any more: only its house stays.</summary>
    public void Close()
    {
        Transform.Find(Lights)?.SceneObject.SetActive(false);
        if (_waypoint)
        {
            _waypoint.Enabled = false;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        SetReach(MathF.Max(LeastReach, DataUtils.configData?.PurchaseRange.Value ?? 0));
    }
}
