using Tovan.Engine;

namespace QaviBind;

/// <summary>Tells that its element was shown or hidden, also as part of a larger one.</summary>
public sealed class UIEventBindActive : UIEventBind
{
    private static readonly EUIEventParamType[] m_FilterParamType = [EUIEventParamType.SceneObject, EUIEventParamType.Bool];

    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => m_FilterParamType;

    protected override void OnEnabled() => Tell(true);

    protected override void OnDisabled() => Tell(false);

    private void Tell(bool active)
    {
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke<SceneObject, bool>(raised, SceneObject, active);
        }
    }
}
