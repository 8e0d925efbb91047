using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Opens the links of a text in the browser: web addresses only, whatever the text says.</summary>
public sealed class UITextLinker : Component, IPointerClick
{
    /// <summary>Told the id of the link that was clicked.</summary>
    [Transient]
    public Action<string>? SuccessCallback { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (GetComponent<Text>() is { } text && text.LinkAt(pointer.Position) is { } link)
        {
            App.OpenAddress(link);
            SuccessCallback?.Invoke(link);
        }
    }
}
