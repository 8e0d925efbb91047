using System.Globalization;
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Stage;

/// <summary>Keys by name ("w", "space", "left"), and the script of <c>--keys</c>, which presses them as a player would.</summary>
public static class Keys
{
    private static readonly List<(Key Key, int From, int To)> s_script = [];
    private static readonly List<(string Act, float[] Numbers, int From, int To)> s_pointer = [];

    private static readonly string[] s_digits = ["zero", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine"];

    public static bool IsHeld(string key) => Input.IsHeld(Named(key));

    /// <summary>True in the frame in which it went down.</summary>
    public static bool IsPressed(string key) => Input.WasPressed(Named(key));

    /// <summary>"w@10-200 space@60": the frames through which a key is held; without frames, always. With pixels from the lower left, "press:640,360@5-9" holds the mouse there, four numbers drag it, "point:" only moves it, "roll:-3@5" turns the wheel.</summary>
    internal static void ReadScript(string script)
    {
        foreach (string part in script.Split([' ', ';'], StringSplitOptions.RemoveEmptyEntries))
        {
            string[] pieces = part.Split('@');
            string[] frames = pieces.Length > 1 ? pieces[1].Split('-') : [];
            int from = frames.Length > 0 ? int.Parse(frames[0]) : 0;
            int to = frames.Length > 1 ? int.Parse(frames[1]) : frames.Length > 0 ? from : int.MaxValue - 1;
            string[] act = pieces[0].Split(':');
            if (act.Length > 1)
            {
                s_pointer.Add((act[0], [.. act[1].Split(',').Select(static n => float.Parse(n, CultureInfo.InvariantCulture))], from, to));
            }
            else
            {
                s_script.Add((Named(pieces[0]), from, to));
            }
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

        foreach ((string act, float[] numbers, int from, int to) in s_pointer)
        {
            if (frame >= from && frame <= to + 1)
            {
                Point(act, numbers, frame - from, to - from);
            }
        }
    }

    private static void Point(string act, float[] numbers, int at, int length)
    {
        Vector2 from = numbers.Length > 1 ? new Vector2(numbers[0], numbers[1]) : default;
        Vector2 to = numbers.Length > 3 ? new Vector2(numbers[2], numbers[3]) : from;
        Vector2 place = Vector2.Lerp(from, to, Math.Clamp(at / (float)Math.Max(1, length), 0, 1));
        switch (act)
        {
            case "roll" when at <= length:
                Input.Feed.Roll(numbers[0]);
                break;
            case "press" when at <= length:
                Input.Feed.PressFinger(place);
                break;
            case "press":
                Input.Feed.ReleaseFinger(place);
                break;
            case "point":
                Input.Feed.MovePointer(place);
                break;
        }
    }

    private static Key Named(string name)
    {
        // A digit is the key that shows it; the enumeration would take it for a key's number.
        string word = name is [>= '0' and <= '9'] ? s_digits[name[0] - '0'] : name;
        return Enum.TryParse(word, ignoreCase: true, out Key key) ? key : throw new FormatException($"There is no key '{name}'.");
    }
}
