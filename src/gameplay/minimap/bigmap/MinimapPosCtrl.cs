using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>On the big map's scroll view, for who sets up a map: tells in the log what it shows.</summary>
public sealed class MinimapPosCtrl : Component
{
    /// <param name="_realWorldSize">Metres from edge to edge of the map.</param>
    /// <param name="_maxScale">Of the map, with the slider at its end.</param>
    public void CheckViewportCenterPosInWord(float _realWorldSize, float _maxScale)
    {
        RectTransform sheet = SceneObject.GetComponent<ScrollView>()!.Content!;
        Vector3 scale = sheet.LocalScale;
        Vector2 centre = -sheet.AnchoredPosition * _realWorldSize / (sheet.Rect.Size * new Vector2(scale.X, scale.Y));
        Log.Info(FormattableString.Invariant($"ViewportCenterPosInWord: {centre.X} {centre.Y} SliderValue: {(scale.X - 1) / (_maxScale - 1)}"));
    }
}
