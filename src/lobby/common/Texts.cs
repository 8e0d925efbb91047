using System.Globalization;
using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the lobby says, in the player's language.</summary>
internal static class Texts
{
    public static string Of(string key) => Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation(key) ?? key;

    /// <summary>Fills in what other people have written; a translation with a broken place for it is shown as it stands.</summary>
    public static string Of(string key, params object[] values)
    {
        string text = Of(key);
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, values);
        }
        catch (FormatException)
        {
            Kernel.Log.Error($"The text {key} cannot be filled in: {text}");
            return text;
        }
    }
}
