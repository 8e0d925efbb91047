using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Qavi;

/// <summary>Turns a thing of the world, such as the car in the garage, by a drag to the side.</summary>
public sealed class DragRotate : Component, IPointerDown, IDrag, IPointerUp
{
    private double lastClickTime;
    private bool isPointerDown;
    private Vector3 lastPointDownVector;

    public Transform? targetObject { get; set; }

    public Body? targetRigidbody { get; set; }

    /// <summary>Degrees a pixel.</summary>
    public float dragSensitivity { get; set; } = 0.1f;

    /// <summary>Where the pointer came up, where it went down, and how many seconds it was held. The listener decides whether that was a click.</summary>
    [Transient]
    public Action<Vector3, Vector3, float>? onClick { get; set; }

    [Transient]
    public Action? OnEventDrag { get; set; }

    public void OnPointerDown(PointerEvent pointer)
    {
        lastPointDownVector = new Vector3(pointer.Position, 0);
        isPointerDown = true;
        lastClickTime = Clock.UnscaledTime;
    }

    public void OnDrag(PointerEvent pointer)
    {
        Quaternion turn = Rotations.FromEuler(new Vector3(0, -dragSensitivity * pointer.Delta.X, 0));
        if (targetObject)
        {
            targetObject.Rotation = turn * targetObject.Rotation;
        }

        if (targetRigidbody && targetRigidbody.Transform != targetObject)
        {
            targetRigidbody.Transform.Rotation = turn * targetRigidbody.Transform.Rotation;
        }

        OnEventDrag?.Invoke();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (isPointerDown)
        {
            isPointerDown = false;
            onClick?.Invoke(new Vector3(pointer.Position, 0), lastPointDownVector, (float)(Clock.UnscaledTime - lastClickTime));
        }
    }
}
