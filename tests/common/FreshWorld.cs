using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Tests;

/// <summary>Each test starts with an empty world, a closed core, a log that writes everything, and the same luck.</summary>
public abstract class FreshWorld : IDisposable
{
    /// <summary>CHANCE=2 and so on finds out whether a test holds with other luck too.</summary>
    private static readonly int s_chance = int.TryParse(Environment.GetEnvironmentVariable("CHANCE"), out int chance) ? chance : 1;

    /// <summary>English on any machine. SPEAK=ar is for whoever wants to see a played match in Arabic.</summary>
    private static readonly string s_language = Environment.GetEnvironmentVariable("SPEAK") ?? "en";

    private static readonly long s_startMs = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    protected FreshWorld()
    {
        Clean();
        App.LanguageCode = s_language;
        RandomSource.Repeat(s_chance);
        Clock.FollowFrames(s_startMs);
        WebRequest.UsualStallSeconds = 60;
    }

    public virtual void Dispose()
    {
        Clean();
        GC.SuppressFinalize(this);
    }

    private static void Clean()
    {
        Kernel.Log.SetLogLevel(ELogLevel.Debug);
        Kernel.Inst.Close();
        FrameLoop.Reset();
    }
}
