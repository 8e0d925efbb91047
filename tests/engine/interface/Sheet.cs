using System.Numerics;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Interface;

/// <summary>A fresh world with one canvas (2338 x 1315 units in a window of 1280 x 720), a screen written in place, and a hand on the mouse.</summary>
internal sealed class Sheet
{
    public Sheet(string screen = "")
    {
        FrameLoop.Reset();
        Canvas = new SceneObject("Canvas", typeof(RectTransform)).AddComponent<Canvas>();
        Screen = Add($"<screen>{screen}</screen>");
        Run();
    }

    public Canvas Canvas { get; }

    public SceneObject Screen { get; }

    public SceneObject Add(string xml)
    {
        Template template = ContentReader.ReadTemplate(xml, "test.xml")!;
        return template.Instantiate(Canvas.Transform);
    }

    public void Run(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    public RectTransform Rect(string name) => (RectTransform)Screen.Transform.FindDeep(name)!;

    public T Part<T>(string name) where T : class => Rect(name).SceneObject.GetComponent<T>()!;

    /// <summary>The window point in the middle of an element.</summary>
    public Vector2 Middle(string name)
    {
        RectTransform rect = Rect(name);
        Vector2 centre = rect.Rect.Centre;
        return Canvas.WorldToScreen(rect.TransformPoint(new Vector3(centre, 0)));
    }

    public void Press(Vector2 at, int finger = 0)
    {
        Input.Feed.PressFinger(at, finger);
        Run();
    }

    public void Release(Vector2 at, int finger = 0)
    {
        Input.Feed.ReleaseFinger(at, finger);
        Run();
    }

    public void Click(string name)
    {
        Press(Middle(name));
        Release(Middle(name));
    }

    /// <summary>Distance of an element's left, top, right and bottom from the upper left corner of another.</summary>
    public string Place(string name, string within)
    {
        Engine.Maths.Rect place = Rect(within).BoundsOf(Rect(name));
        Engine.Maths.Rect frame = Rect(within).Rect;
        return FormattableString.Invariant($"{place.X - frame.X:0.#} {frame.YMax - place.YMax:0.#} {place.Width:0.#} {place.Height:0.#}");
    }
}
