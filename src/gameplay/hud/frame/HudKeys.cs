using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Keys of buttons and cards that code makes.</summary>
internal static class HudKeys
{
    /// <param name="cap">Shows it.</param>
    public static void Give(Selectable control, Key key, Transform? cap)
    {
        ButtonKeys keys = control.SceneObject.GetOrAddComponent<ButtonKeys>();
        keys.Keys = [key];
        if (cap?.SceneObject.GetComponentInChildren<Text>(includeInactive: true) is { } text)
        {
            text.Value = keys.Label;
        }
    }
}
