using System.Text;
using Raylib_cs;

namespace Tovan.Engine;

/// <summary>The characters that the window has made of the player's keys: it knows accents and other ways to write.</summary>
internal static class WindowText
{
    public static void Read(List<Rune> typed)
    {
        for (int code = Raylib.GetCharPressed(); code != 0; code = Raylib.GetCharPressed())
        {
            if (Rune.TryCreate(code, out Rune rune))
            {
                typed.Add(rune);
            }
        }
    }

    public static void Tell(Rune typed, List<InputEvent> heard)
    {
        Span<char> units = stackalloc char[2];
        foreach (char unit in units[..typed.EncodeToUtf16(units)])
        {
            heard.Add(new InputEvent { Character = unit });
        }
    }
}
