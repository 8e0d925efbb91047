using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Keys of buttons and cards that code makes.</summary>
internal static class HudKeys
{
    private const int MostNumbers = 9;

    /// <param name="cap">Shows them.</param>
    public static void Give(Selectable control, List<Key> keys, Transform? cap)
    {
        ButtonKeys button = control.SceneObject.GetOrAddComponent<ButtonKeys>();
        button.Keys = keys;
        if (cap?.SceneObject.GetComponentInChildren<KeyCap>(includeInactive: true) is { } shown)
        {
            shown.Button = button;
            shown.Refresh();
        }
    }

    /// <summary>"1" for the first of a list, and so on as far as there are keys. What has none shows no cap.</summary>
    /// <param name="index">Below 0 for what has no key anyway.</param>
    public static void GiveNumber(Selectable control, int index, Transform cap)
    {
        bool hasKey = index is >= 0 and < MostNumbers;
        cap.SceneObject.SetActive(hasKey);
        Give(control, hasKey ? KeyBindings.Choice(index) : [], cap);
    }
}
