using cfg;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config.Extends;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car to begin with, on a card.</summary>
public partial class UISelectCarItem
{
    private const string LevelPlates = "Assets/Vantorra/Qavi/GamePlay/GameSelectCar/Atlas/Sprites/ui_select_car_level_bg_";
    private const string Pictures = "Assets/Vantorra/Qavi/GamePlay/GameSelectCar/Atlas/Car/";

    /// <summary>None for a car that the tables don't know.</summary>
    public CarConfig? config { get; private set; }

    public Toggle toggle { get; private set; } = null!;

    /// <param name="tipCarNotUnlock">Told when the player presses the lock.</param>
    public void Setup(int carId, Image tipCarNotUnlock)
    {
        config = KnownCars.Find(carId);
        if (config is not { } car)
        {
            return;
        }

        LevelBg.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{LevelPlates}{((CarLevel)car.CarLevel).Quality}.png");
        CarImage.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{Pictures}{car.CarUiPath}.png");
        TextName.Value = car.CarTitle;
        TextBrand.Value = car.CarBrand;
        TextLevel.Value = car.CarLevel.ToString();
        BtnLocked.Clicked.Add(() =>
        {
            tipCarNotUnlock.SceneObject.SetActive(false);
            tipCarNotUnlock.SceneObject.SetActive(true);
        });
    }

    public void UpdateLockState(bool locked)
    {
        Locked.SceneObject.SetActive(locked);
        toggle.IsInteractable = !locked;
    }

    protected override void Initialize() => toggle = OwnerGameObject.GetComponent<Toggle>()!;
}
