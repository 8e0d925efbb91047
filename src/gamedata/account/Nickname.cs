using System.Globalization;
using System.Text;

namespace Tovan.Account;

/// <summary>What a player may call himself, for the screens that ask and the servers that keep it.</summary>
public static class Nickname
{
    /// <summary>A number would pass for somebody's uid. "Nan" and "Infinity" are names.</summary>
    public static bool IsNumber(string name) =>
        name.Any(char.IsDigit) && double.TryParse(name, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out _);

    /// <summary>Others see something of it.</summary>
    public static bool IsVisible(string name)
    {
        foreach (Rune sign in name.EnumerateRunes())
        {
            if (Rune.GetUnicodeCategory(sign) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse
                or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator
                or UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark)

                // Letters by their kind, and nothing to the eye: fillers of Korean and the empty sign of Braille.
                && sign.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0 or 0x2800))
            {
                return true;
            }
        }

        return false;
    }
}
