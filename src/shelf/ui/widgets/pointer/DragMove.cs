using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>Lets its element be dragged about within its parent.</summary>
public sealed class DragMove : Component, IPointerDown, IDrag
{
    private Vector2 localMousePos;
    private Vector3 planeLocalPos;

    public void OnPointerDown(PointerEvent pointer)
    {
        planeLocalPos = Transform.LocalPosition;
        if (Transform.Parent is RectTransform parent)
        {
            parent.TryScreenToLocal(pointer.Position, out localMousePos);
        }

        Transform.SetAsLastSibling();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (Transform.Parent is RectTransform parent && parent.TryScreenToLocal(pointer.Position, out Vector2 local))
        {
            Transform.LocalPosition = planeLocalPos + new Vector3(local - localMousePos, 0);
        }
    }
}
