using Tovan.Engine;

namespace Tovan.Stage;

/// <summary>Keys by name ("w", "space", "left"), and the script of <c>--keys</c>, which presses them as a player would.</summary>
public static class Keys
{
    private static readonly List<(Key Key, int From, int To)> s_script = [];

    public static bool IsHeld(string key) => Input.IsHeld(Named(key));

    /// <summary>True in the frame in which it went down.</summary>
    public static bool IsPressed(string key) => Input.WasPressed(Named(key));

    /// <summary>"w@10-200 space@60": the frames through which a key is held; without frames, always.</summary>
    internal static void ReadScript(string script)
    {
        foreach (string part in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] pieces = part.Split('@', '-');
            int from = pieces.Length > 1 ? int.Parse(pieces[1]) : 0;
            int to = pieces.Length > 2 ? int.Parse(pieces[2]) : pieces.Length > 1 ? from : int.MaxValue;
            s_script.Add((Named(pieces[0]), from, to));
        }
    }

    /// <summary>Feeds what the script wants in the frame that comes now.</summary>
    internal static void Play(int frame)
    {
        foreach ((Key key, int from, int to) in s_script)
        {
            if (frame == from)
            {
                Input.Feed.Press(key);
            }
            else if (frame - 1 == to)
            {
                Input.Feed.Release(key);
            }
        }
    }

    private static Key Named(string name) =>
        Enum.TryParse(name, ignoreCase: true, out Key key) ? key : throw new FormatException($"There is no key '{name}'.");
}
