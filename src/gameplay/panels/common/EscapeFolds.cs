using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes Esc close what has unfolded over the road, before it opens the settings.</summary>
internal sealed class EscapeFolds : Component, IPointerClick
{
    private Action? _fold;

    public static void Let(RectTransform window, Action fold)
    {
        window.SceneObject.GetOrAddComponent<EscapeFolds>()._fold = fold;
        window.SceneObject.GetOrAddComponent<ButtonKeys>().Keys = [Key.Escape, Key.PadEast];
    }

    /// <summary>A press between its buttons comes here, too, and is no wish to close it.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.PointerId < 0)
        {
            _fold?.Invoke();
        }
    }
}
