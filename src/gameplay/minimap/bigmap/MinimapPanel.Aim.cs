using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Tovan.Vantorra.GamePlay;

// Without a mouse: four keys that do not steer move the aim, and another one marks what lies below it.
public partial class MinimapPanel
{
    /// <summary>Canvas units a second.</summary>
    private const float AimSpeed = 500;

    private static readonly (Key Key, Vector2 Way)[] s_aimKeys = [(Key.I, Vector2.UnitY), (Key.J, -Vector2.UnitX), (Key.K, -Vector2.UnitY), (Key.L, Vector2.UnitX)];

    private RectTransform _aim = null!;

    protected override void OnUpdate(float dt)
    {
        Vector2 way = default;
        foreach ((Key key, Vector2 step) in s_aimKeys)
        {
            way += Input.IsHeld(key) ? step : default;
        }

        if (way == default)
        {
            return;
        }

        _aim.SceneObject.SetActive(true);
        Vector2 edge = ((RectTransform)_scrollRect.Transform).Rect.Size / 2;
        Vector2 wanted = _aim.AnchoredPosition + (way * AimSpeed * dt);
        _aim.AnchoredPosition = Vector2.Clamp(wanted, -edge, edge);
        if (_scrollRect.ScrollsAcross)
        {
            // Beyond its edge the map goes on.
            Sheet.AnchoredPosition -= wanted - _aim.AnchoredPosition;
        }
    }

    private void InitAim()
    {
        _aim = (RectTransform)_scrollRect.Transform.Find("Aim")!;
        _aim.SceneObject.AddComponent<MapTap>().Tapped.Add(OnTap);
    }
}
