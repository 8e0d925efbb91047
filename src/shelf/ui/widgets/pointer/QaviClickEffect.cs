using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace QaviFramework;

/// <summary>Shrinks under a finger and springs back.</summary>
public sealed class QaviClickEffect : Component, IPointerDown, IPointerUp
{
    private const Ease Curve = Ease.ElasticOut;

    private Button? m_button;
    private Vector3 targetScale;
    private Vector3 atScale;

    /// <summary>The own element when not set.</summary>
    public RectTransform? targetTsf { get; set; }

    public float scaleValue { get; set; } = 0.9f;

    /// <summary>Seconds.</summary>
    public float scaleTime { get; set; } = 0.1f;

    /// <summary>Seconds.</summary>
    public float popTime { get; set; } = 0.4f;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!m_button || (m_button.Enabled && m_button.IsInteractable))
        {
            Scale(targetScale, scaleTime);
        }
    }

    public void OnPointerUp(PointerEvent pointer) => Scale(atScale, popTime);

    protected override void OnCreated()
    {
        m_button = GetComponent<Button>();
        targetTsf = targetTsf ? targetTsf : (RectTransform)Transform;
        atScale = targetTsf.LocalScale;
        targetScale = atScale * scaleValue;
    }

    protected override void OnDestroyed() => Tween.KillAll(this);

    // Unscaled, as every answer to a finger: it must show while the game stands still.
    private void Scale(Vector3 to, float seconds)
    {
        Tween.KillAll(this);
        targetTsf!.TweenScale(to, seconds).With(Curve).Unscaled().Tagged(this);
    }
}
