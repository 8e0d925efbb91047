using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Stage;
using Key = Tovan.Engine.Key;

namespace Tovan.Vantorra.Tests;

/// <summary>Saves pictures of a played game. Only their frames are drawn, so a match takes no longer than without them.</summary>
/// <remarks>
/// <c>SHOTS=/tmp/x EVERY=20 AT="61 62.5" xvfb-run -a -s "-screen 0 1280x720x24" dotnet run --project tests/game</c>
/// More wishes: <c>MODE=100022</c> for two in a team, <c>SIZE=2400x1080</c>, <c>SPEAK=ar</c>, and <c>LEVEL=0</c> to 5 for a film's graphics, <c>STEPS="60 M, 62 640 360"</c> for keys and clicks at a second (pixels, origin lower left).
/// </remarks>
internal sealed class Pictures : IDisposable
{
    public const string FolderVariable = "SHOTS";

    /// <summary>Banners and fades have come in by then.</summary>
    private const double LateSeconds = 0.8;

    /// <summary>Light and shadows settle over a few frames.</summary>
    private const int DrawnFrames = 3;

    private const double PressSeconds = 0.1;
    private const string LetGo = "up";

    private readonly string _folder;
    private readonly List<(double At, string Name)> _wanted = [];
    private readonly List<(double At, string[] What)> _steps = [];
    private readonly double _every;
    private double _next;
    private int _drawn;
    private int _frames;

    private Pictures(string folder, Person person, Func<double> seconds)
    {
        _folder = folder;
        double.TryParse(Environment.GetEnvironmentVariable("EVERY"), CultureInfo.InvariantCulture, out _every);
        foreach (string at in (Environment.GetEnvironmentVariable("AT") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            _wanted.Add((double.Parse(at, CultureInfo.InvariantCulture), "at"));
        }

        foreach (string step in (Environment.GetEnvironmentVariable("STEPS") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] words = step.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            _steps.Add((double.Parse(words[0], CultureInfo.InvariantCulture), words[1..]));
        }

        person.Moment += moment => _wanted.Add((seconds() + LateSeconds, moment));
        Sprite.GetReady();
        string[] size = (Environment.GetEnvironmentVariable("SIZE") ?? "1280x720").Split('x');
        Window.Open("Vantorra", int.Parse(size[0], CultureInfo.InvariantCulture), int.Parse(size[1], CultureInfo.InvariantCulture));
    }

    /// <summary>None unless a folder for them is named.</summary>
    public static Pictures? Take(Person person, Func<double> seconds) =>
        Environment.GetEnvironmentVariable(FolderVariable) is { Length: > 0 } folder ? new Pictures(Directory.CreateDirectory(folder).FullName, person, seconds) : null;

    /// <summary>Frames from one picture of a film to the next; 0 films nothing. Its pictures have numbers for names.</summary>
    public int FilmEvery { get; set; }

    /// <summary>Pictures of films so far.</summary>
    public int Filmed { get; private set; }

    /// <summary>This moment, with the next frame.</summary>
    public void Want(string name) => _wanted.Insert(0, (0, name));

    public void BeforeFrame(double seconds)
    {
        Window.TargetFrameRate = 0;
        TakeSteps(seconds);
        if (FilmEvery > 0)
        {
            FrameLoop.IsDrawn = ++_frames % FilmEvery == 0;
            if (FrameLoop.IsDrawn)
            {
                // The game itself takes the lowest level wherever there is no graphics card.
                ChosenGraphics.Set(ChosenGraphics.Wanted);
                Window.SavePicture(Path.Combine(_folder, $"{Filmed++:0000}.png"));
            }

            return;
        }

        if (_every > 0 && seconds >= _next)
        {
            _next = seconds + _every;
            _wanted.Add((seconds, "every"));
        }

        int due = _wanted.FindIndex(wanted => wanted.At <= seconds);
        FrameLoop.IsDrawn = due >= 0;
        if (due >= 0 && ++_drawn == DrawnFrames)
        {
            _drawn = 0;
            Window.SavePicture(Path.Combine(_folder, string.Create(CultureInfo.InvariantCulture, $"{seconds:000.0}-{_wanted[due].Name}.png")));
            _wanted.RemoveAt(due);
        }
    }

    /// <summary>Each press lasts a few frames, as a player's does.</summary>
    private void TakeSteps(double seconds)
    {
        for (int i = _steps.Count - 1; i >= 0; i--)
        {
            (double at, string[] what) = _steps[i];
            if (seconds < at)
            {
                continue;
            }

            _steps.RemoveAt(i);
            bool isEnd = what[^1] == LetGo;
            if (!isEnd)
            {
                _steps.Add((seconds + PressSeconds, [.. what, LetGo]));
            }

            if (Enum.TryParse(what[0], out Key key) && !char.IsDigit(what[0][0]))
            {
                (isEnd ? (Action<Key>)Input.Feed.Release : Input.Feed.Press)(key);
            }
            else
            {
                Vector2 point = new(float.Parse(what[0], CultureInfo.InvariantCulture), float.Parse(what[1], CultureInfo.InvariantCulture));
                (isEnd ? (Action<Vector2, int>)Input.Feed.ReleaseFinger : Input.Feed.PressFinger)(point, 0);
            }
        }
    }

    public void Dispose()
    {
        FrameLoop.IsDrawn = true;
        Window.Close();
    }
}
