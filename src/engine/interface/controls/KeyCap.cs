namespace Tovan.Engine.Interface;

/// <summary>Shows the key of the button that it lies on, if that has one.</summary>
public sealed class KeyCap : Component
{
    protected override void OnEnabled()
    {
        if (SceneObject.GetComponentInParent<ButtonKeys>() is { } keys && SceneObject.GetComponentInChildren<Text>(includeInactive: true) is { } text)
        {
            text.Value = keys.Label;
        }
    }
}
