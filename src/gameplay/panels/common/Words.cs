using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Texts in the player's language, by their key.</summary>
internal static class Words
{
    public static string Of(string term) => Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation(term) ?? term;

    /// <summary>Fills in values, also names of other players: nothing in them counts as a tag.</summary>
    public static string Of(string term, params object[] values) => RichText.FormatPlain(Of(term), values);
}
