using Tovan.Engine;

namespace Tovan.Tests;

/// <summary>Collects what is written to the engine's log while a test runs.</summary>
public sealed class LogLines : IDisposable
{
    private readonly List<(LogLevel Level, string Text)> _lines = [];

    public LogLines() => Log.Written += Add;

    public IReadOnlyList<string> All => Of(null);

    /// <summary>Also what callbacks and forgotten tasks have thrown.</summary>
    public IReadOnlyList<string> Errors => [.. Of(LogLevel.Error), .. Of(LogLevel.Exception)];

    public IReadOnlyList<string> Of(LogLevel? level)
    {
        lock (_lines)
        {
            return [.. _lines.Where(line => level is null || line.Level == level).Select(static line => line.Text)];
        }
    }

    public void Dispose() => Log.Written -= Add;

    private void Add(LogLevel level, string text, string? stack)
    {
        lock (_lines)
        {
            _lines.Add((level, text));
        }
    }
}
