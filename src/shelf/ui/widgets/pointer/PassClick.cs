using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>Hands presses and clicks on to what lies under its element.</summary>
public sealed class PassClick : Component, IPointerClick, IPointerDown, IPointerUp
{
    public void OnPointerClick(PointerEvent pointer) => RaycastThrough<IPointerClick>(pointer, static (handler, p) => handler.OnPointerClick(p));

    public void OnPointerDown(PointerEvent pointer) => RaycastThrough<IPointerDown>(pointer, static (handler, p) => handler.OnPointerDown(p));

    public void OnPointerUp(PointerEvent pointer) => RaycastThrough<IPointerUp>(pointer, static (handler, p) => handler.OnPointerUp(p));

    public static void RaycastThrough<T>(PointerEvent eventData, Action<T, PointerEvent> function)
        where T : class
    {
        SceneObject? current = eventData.Over ? eventData.Over : eventData.Dragged;
        SceneObject? own = PointerEvents.FindHandler<T>(current);
        List<RectTransform> hits = QaviFramework.ListPool<RectTransform>.Get();
        Canvases.FindAll(eventData.Position, hits);
        foreach (RectTransform hit in hits)
        {
            if (hit.SceneObject != current && PointerEvents.FindHandler<T>(hit.SceneObject) is var under && under != current && under != own)
            {
                PointerEvents.Send(under, eventData, function);
                break;
            }
        }

        QaviFramework.ListPool<RectTransform>.Put(hits);
    }
}
