using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A volume of free roam that acts by itself: it stands where it was put and offers nothing.</summary>
public abstract class RoamItem : InteractItem
{
    public sealed override void ShowInteraction(CarController? car)
    {
    }

    public sealed override void HideInteraction(CarController? car)
    {
    }

    public sealed override void OnInteracting(CarController? car)
    {
    }

    protected override void OnCreated() => SceneObject.Layer = Layers.InteractItem;

    protected override void OnPhysicsStep()
    {
    }
}
