using Tovan.CoreDefines.Interfaces;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>What the network tells the player. The words of a server are looked up in the text tables too, so that he reads them in his language.</summary>
internal static class PlayerNews
{
    /// <param name="text">A key of the text tables, or the server's own words.</param>
    public static void Tell(string text) =>
        Kernel.Event.Invoke(UIEventName.CommonTip, Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation(text) ?? text);
}
