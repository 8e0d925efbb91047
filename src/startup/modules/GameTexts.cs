using Tovan.Engine;

namespace Tovan.Vantorra.Entry;

/// <summary>Makes the game's texts known as long as there is no interface module to do it.</summary>
internal static class GameTexts
{
    private const string Table = "Assets/Vantorra/Configs/Localization/I2_Localization";

    public static void Import()
    {
        LanguageSource texts = new();
        texts.Import(Assets.ReadText(Table) ?? "");
        Localisation.AddSource(texts);
    }
}
