namespace Tovan.Engine;

/// <summary>Gives scene objects the place of an interface element.</summary>
public static class Rectangles
{
    /// <summary>The object's rectangle. A plain transform becomes one, keeping place and children.</summary>
    public static RectTransform UseRectTransform(this SceneObject target) =>
        target.Transform as RectTransform ?? (RectTransform)target.UseTransform(typeof(RectTransform));
}
