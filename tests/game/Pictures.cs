using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Tests;

/// <summary>Saves pictures of a played game. Only their frames are drawn, so a match takes no longer than without them.</summary>
/// <remarks><c>SHOTS=/tmp/x EVERY=20 AT="61 62.5" xvfb-run -a -s "-screen 0 1280x720x24" dotnet run --project tests/game</c></remarks>
internal sealed class Pictures : IDisposable
{
    /// <summary>Banners and fades have come in by then.</summary>
    private const double LateSeconds = 0.8;

    /// <summary>Light and shadows settle over a few frames.</summary>
    private const int DrawnFrames = 3;

    private readonly string _folder;
    private readonly List<(double At, string Name)> _wanted = [];
    private readonly double _every;
    private double _next;
    private int _drawn;

    private Pictures(string folder, Person person, Func<double> seconds)
    {
        _folder = folder;
        double.TryParse(Environment.GetEnvironmentVariable("EVERY"), CultureInfo.InvariantCulture, out _every);
        foreach (string at in (Environment.GetEnvironmentVariable("AT") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            _wanted.Add((double.Parse(at, CultureInfo.InvariantCulture), "at"));
        }

        person.Moment += moment => _wanted.Add((seconds() + LateSeconds, moment));
        Sprite.GetReady();
        Window.Open("Vantorra", 1280, 720);
    }

    /// <summary>None unless a folder for them is named.</summary>
    public static Pictures? Take(Person person, Func<double> seconds) =>
        Environment.GetEnvironmentVariable("SHOTS") is { Length: > 0 } folder ? new Pictures(Directory.CreateDirectory(folder).FullName, person, seconds) : null;

    /// <summary>This moment, with the next frame.</summary>
    public void Want(string name) => _wanted.Insert(0, (0, name));

    public void BeforeFrame(double seconds)
    {
        Window.TargetFrameRate = 0;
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

    public void Dispose()
    {
        FrameLoop.IsDrawn = true;
        Window.Close();
    }
}
