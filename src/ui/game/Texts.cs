using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra;

/// <summary>What players read, in their language. The terms stand in `texts/game.txt`.</summary>
public static class Texts
{
    public static string Of(string key) => Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation(key) ?? key;

    /// <summary>Fills in values, also names of other players: nothing in them counts as a tag.</summary>
    public static string Of(string key, params object[] values) => RichText.FormatPlain(Of(key), values);

    /// <summary>Fills in values with tags of their own; names in them are escaped already.</summary>
    public static string WithTags(string key, params object[] values) => RichText.Format(Of(key), values);
}
