using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A pack with a car in it. Whoever drives up to it may take the car.</summary>
public sealed class CarPackItem : InteractItem
{
    /// <summary>Metres, for cars that are no better than the player's: they must not be in the way.</summary>
    public float LowerLevelPickupRadius { get; set; } = 10;

    /// <summary>One for each quality of cars: a pack is worth a detour or not, and that is seen from afar.</summary>
    public Colour[] Colours { get; set; } = [];

    /// <summary>What takes that colour.</summary>
    public MeshRenderer[] Lights { get; set; } = [];

    public override EInteractItem ItemType => EInteractItem.CarPack;

    [Transient]
    public int CarLevel { get; set; }

    /// <summary>Of the place in the map's list; -1 while it is not in use.</summary>
    [Transient]
    public int CarPackPosIndex { get; set; } = -1;

    /// <summary>Under which the server knows the pack.</summary>
    [Transient]
    public int CarPackIndex
    {
        get => Id;
        set => Id = value;
    }

    [Transient]
    public float PickupRadius
    {
        get => Radius;
        set => SetReach(value);
    }

    /// <summary>The player's own car is there. Computer drivers interact, too.</summary>
    [Transient]
    public bool IsOffered { get; private set; }

    public override void ShowInteraction(CarController? car)
    {
        base.ShowInteraction(car);
        Offer(car, isThere: true);
    }

    public override void OnInteracting(CarController? car)
    {
        base.OnInteracting(car);

        // Whoever starts here was put down before anybody knew whose car it is.
        if (!IsOffered)
        {
            Offer(car, isThere: true);
        }
    }

    public override void HideInteraction(CarController? car)
    {
        base.HideInteraction(car);
        Offer(car, isThere: false);
    }

    public void UpdateCarPackInfo()
    {
        if (Colours.Length > 0)
        {
            Colour colour = Colours[Math.Min(new CarLevel(CarLevel).Quality, Colours.Length) - 1];
            foreach (MeshRenderer light in Lights)
            {
                light.Tint = colour;
            }
        }

        if (_waypoint)
        {
            _waypoint.UpdateWaypointUIInfo();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        this.Listen(EventName.ON_SELF_PLAYER_CAR_LEVEL_CHANGED, OnSelfPlayerCarLevelChanged);
    }

    private void Offer(CarController? car, bool isThere)
    {
        if (!IsSelfCar(car))
        {
            return;
        }

        IsOffered = isThere;
        Kernel.Event.Invoke(EventName.ShowCarPackInteractUI, (isThere, CarPackIndex, CarPackPosIndex, CarLevel));
        if (_waypoint && _waypoint.UI is { IsDestroyed: false } label)
        {
            label.SceneObject.SetActive(!isThere);
        }
    }

    private void OnSelfPlayerCarLevelChanged(int level)
    {
        if (CarLevel < level && CarPackPosIndex >= 0)
        {
            PickupRadius = LowerLevelPickupRadius;
        }
    }
}
