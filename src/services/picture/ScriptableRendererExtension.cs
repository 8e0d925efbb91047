using System.Diagnostics.CodeAnalysis;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Finds, adds and removes features in a renderer's list.</summary>
public static class ScriptableRendererExtension
{
    public static bool GetFeature(this List<ScreenFeature> renderer, string name, [NotNullWhen(true)] out ScreenFeature? feature) =>
        feature = renderer.Find(known => known && known.Name == name);

    /// <summary>It runs from the next frame on.</summary>
    public static void AddFeature(this List<ScreenFeature> renderer, ScreenFeature feature) => renderer.Add(feature);

    public static void RemoveFeature(this List<ScreenFeature> renderer, ScreenFeature feature) => renderer.Remove(feature);
}
