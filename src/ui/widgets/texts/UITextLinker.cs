using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Makes the links of a text work: web addresses open in the browser, and whoever listens hears of all others.</summary>
public sealed class UITextLinker : Component, IPointerClick
{
    /// <summary>Told the id of the link that was clicked.</summary>
    [Transient]
    public Action<string>? SuccessCallback { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (SceneObject.GetComponentInChildren<Text>() is { } text && text.LinkAt(pointer.Position) is { } link)
        {
            if (link.StartsWith("https://", StringComparison.OrdinalIgnoreCase) || link.StartsWith("http://", StringComparison.OrdinalIgnoreCase))
            {
                App.OpenAddress(link);
            }

            SuccessCallback?.Invoke(link);
        }
    }
}
