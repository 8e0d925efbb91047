using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>Where a car starts. The car that shows it to authors is hidden in the game.</summary>
public sealed class StartPostion : Component
{
    public int carId;

    public CarView? GetCarView() => SceneObject.GetComponentInChildren<CarView>();

    protected override void OnCreated() => GetCarView()?.SceneObject.SetActive(false);
}
