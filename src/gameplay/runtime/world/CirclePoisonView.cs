using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The storm's wall: made for a radius of one metre, and then as wide as the storm leaves room.</summary>
public sealed class CirclePoisonView : Component
{
    private Vector3 _defaultScale = Vector3.One;

    /// <summary>Metres.</summary>
    public void SetRadius(float radius) => Transform.LocalScale = _defaultScale * new Vector3(radius, 1, radius);

    public void SetCenter(Vector3 center) => Transform.LocalPosition = center;

    public void Show() => SceneObject.SetActive(true);

    public void Hide()
    {
        if (SceneObject.ActiveSelf)
        {
            SceneObject.SetActive(false);
            VisualEffect.PoisonCircle.ColorAdjust(false);
            VisualEffect.PoisonCircle.Disable();
        }
    }

    protected override void OnCreated() => _defaultScale = Transform.LocalScale;
}
