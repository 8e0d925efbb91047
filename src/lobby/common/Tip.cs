using Tovan.Vantorra.LogicDefines.Consts;

namespace Qavi;

/// <summary>Short words that the player sees for a moment.</summary>
public static class Tip
{
    public static void Show(string text) => Kernel.Event.Invoke(UIEventName.CommonTip, text);
}
