using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Interface;

/// <summary>Tells things of the world that the mouse, or the first finger, is pressed on them.</summary>
internal static class ColliderPresses
{
    private static readonly PointerEvent s_pointer = new();
    private static bool s_isDown;

    /// <summary>Before the interface hears of the press: what that closes still covered the world.</summary>
    public static void Run()
    {
        if (Input.Touches.Count == 0 || Input.Touches[0] is not { Id: 0 } touch)
        {
            s_isDown = false;
            return;
        }

        s_pointer.Position = touch.Position;
        s_pointer.Delta = touch.Delta;
        if (!s_isDown)
        {
            s_isDown = true;
            s_pointer.PressPosition = touch.StartPosition;
            s_pointer.Pressed = PointerEvents.FindHandler<IColliderPress>(ObjectAt(touch.StartPosition));
            PointerEvents.Send<IColliderPress>(s_pointer.Pressed, s_pointer, static (h, p) => h.OnPressBegan(p));
        }
        else if (touch.Phase != TouchPhase.Ended)
        {
            PointerEvents.Send<IColliderPress>(s_pointer.Pressed, s_pointer, static (h, p) => h.OnPressHeld(p));
        }

        if (touch.Phase == TouchPhase.Ended)
        {
            s_isDown = false;
            PointerEvents.Send<IColliderPress>(s_pointer.Pressed, s_pointer, static (h, p) => h.OnPressEnded(p));
        }
    }

    private static SceneObject? ObjectAt(Vector2 point)
    {
        Camera? camera = Camera.Main;
        if (!camera || PointerRoad.IsOverInterface(point))
        {
            return null;
        }

        camera.ScreenRay(point, out Vector3 origin, out Vector3 direction);
        return PhysicsWorld.Raycast(origin, direction, out RayHit hit) ? hit.SceneObject : null;
    }
}
