using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Tells of taps on a map that can also be dragged.</summary>
public sealed class MapTap : Component, IPointerClick
{
    /// <summary>Told the window point.</summary>
    public Listeners<Vector2> Tapped { get; } = new();

    public void OnPointerClick(PointerEvent pointer) => Tapped.Invoke(pointer.Position);
}
