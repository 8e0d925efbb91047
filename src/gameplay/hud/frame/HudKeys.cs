using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Keys of buttons and cards that code makes.</summary>
internal static class HudKeys
{
    private const int MostNumbers = 9;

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

    /// <summary>"1" for the first of a list, and so on as far as there are keys. What has none shows no cap.</summary>
    /// <param name="index">Below 0 for what has no key anyway.</param>
    public static void GiveNumber(Selectable control, int index, Transform cap)
    {
        bool hasKey = index is >= 0 and < MostNumbers;
        cap.SceneObject.SetActive(hasKey);
        Give(control, hasKey ? Key.One + index : Key.None, cap);
    }
}
