using System.Globalization;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the lobby says, in the player's language.</summary>
internal static class Texts
{
    public static string Of(string key) => Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation(key) ?? key;

    /// <summary>Fills in values, also names of other players: nothing in them counts as a tag. A translation with a broken place is shown as it stands.</summary>
    public static string Of(string key, params object[] values) =>
        WithTags(key, Array.ConvertAll(values, static value => value is string words ? RichText.Escape(words) : value));

    /// <summary>Fills in values with tags of their own; names in them are escaped already.</summary>
    public static string WithTags(string key, params object[] values)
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
