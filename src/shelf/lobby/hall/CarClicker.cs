using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Opens the garage when anything solid in the scene is clicked. Scenes may attach it.</summary>
public sealed class CarClicker : Component
{
    protected override void OnFrame()
    {
        if (Input.WasPressed(Key.MouseLeft) && !UIUtils.IsPointerOverUIObject() && Camera.Main is { } camera)
        {
            camera.ScreenRay(Input.PointerPosition, out Vector3 origin, out Vector3 direction);
            if (PhysicsWorld.Raycast(origin, direction, out _))
            {
                GamingPeripheralSystem.Instance.EnterState<CarGarageModule>();
            }
        }
    }
}
