using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.UI.Tests;

/// <summary>A screen resource built by hand: tables at the root, elements below it.</summary>
internal sealed class ScreenParts
{
    public ScreenParts(params ReadOnlySpan<UIData> data)
    {
        // Switched off while it is built, as a layout file would build it.
        Root = new SceneObject("Screen", typeof(RectTransform));
        Root.SetActive(false);
        Data = Root.AddComponent<UIBindDataTable>();
        Events = Root.AddComponent<UIBindEventTable>();
        Components = Root.AddComponent<UIBindComponentTable>();
        foreach (UIData entry in data)
        {
            Data.DataDic[entry.Name] = entry;
        }
    }

    public SceneObject Root { get; }

    public UIBindDataTable Data { get; }

    public UIBindEventTable Events { get; }

    public UIBindComponentTable Components { get; }

    public SceneObject Add(string name, SceneObject? under = null)
    {
        SceneObject child = new(name, typeof(RectTransform));
        child.Transform.SetParent((under ?? Root).Transform, keepWorldPose: false);
        return child;
    }

    public T Add<T>(string name) where T : Component => Add(name).AddComponent<T>();

    /// <summary>The tables wake and bind.</summary>
    public ScreenParts Open()
    {
        Root.SetActive(true);
        return this;
    }

    public static void Click(Component element) =>
        PointerEvents.Send<IPointerClick>(element.SceneObject, new PointerEvent(), static (handler, pointer) => handler.OnPointerClick(pointer));
}
