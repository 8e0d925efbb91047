using cfg;
using Tovan.Engine.Interface;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car on a card that can be ticked, for pickers without a list.</summary>
public partial class UIFreeRoamSelectCarItem
{
    private Image? _tip;

    /// <summary>None for a car that the tables don't know.</summary>
    public CarConfig? config { get; private set; }

    public Toggle toggle { get; private set; } = null!;

    /// <param name="tipCarNotUnlock">Told when the player presses the lock.</param>
    public void Setup(int carId, Image tipCarNotUnlock)
    {
        _tip = tipCarNotUnlock;
        config = KnownCars.Find(carId);
        if (config is not { } car)
        {
            return;
        }

        CarImage.Sprite = Pictures.GetCarCommonImage(car.CarUiGaragePath);
        TextName.Value = car.CarTitle;
        TextBrand.Value = car.CarBrand;
        TextLevel.Value = car.CarLevel.ToString();
        SetRarity(car.Rarity);
    }

    public void UpdateLockState(bool locked)
    {
        Locked.SceneObject.SetActive(locked);
        toggle.IsInteractable = !locked;
    }

    protected override void Initialize()
    {
        toggle = OwnerGameObject.GetComponent<Toggle>()!;
        BtnLocked.Clicked.Add(() =>
        {
            if (_tip)
            {
                // Off and on: its motion begins anew.
                _tip.SceneObject.SetActive(false);
                _tip.SceneObject.SetActive(true);
            }
        });
    }

    /// <summary>There are cards for common cars and for rare ones.</summary>
    private void SetRarity(int rarity)
    {
        if (rarity is 0 or 1)
        {
            Bg1.SceneObject.SetActive(rarity == 0);
            Bg2.SceneObject.SetActive(rarity == 1);
        }
    }
}
