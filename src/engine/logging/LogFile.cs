using System.Text;

namespace Tovan.Engine;

/// <summary>Keeps the log in one file that never grows beyond its limit: the oldest half goes when it is full.</summary>
public sealed class LogFile : IDisposable
{
    private readonly Lock _writing = new();
    private readonly FileStream _file;
    private readonly int _limitBytes;

    /// <summary>Goes on where an earlier run left off, and listens to the log until disposed.</summary>
    public LogFile(string path, int limitBytes = 4 * 1024 * 1024)
    {
        _limitBytes = limitBytes;

        // Without a buffer nothing is left to write at the end: on a full disk that would fail once more, and take the program down.
        try
        {
            _file = Open(path);
        }
        catch (UnauthorizedAccessException)
        {
            // Root may have left it there. Nobody must be kept from playing by old lines.
            File.Delete(path);
            _file = Open(path);
        }

        PrivateStorage.Restrict(path);
        _file.Seek(0, SeekOrigin.End);
        Log.Written += Write;
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (_writing)
        {
            _file.Dispose();
        }
    }

    private static FileStream Open(string path) => new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite, bufferSize: 0);

    private void Write(LogLevel level, string text, string? stack)
    {
        byte[] line = Encoding.UTF8.GetBytes(LogText.Line(level, text, stack) + "\n");
        lock (_writing)
        {
            if (!_file.CanWrite)
            {
                return;
            }

            if (_file.Length + line.Length > _limitBytes)
            {
                DropOldest();
            }

            // One line longer than the whole file may be is cut.
            _file.Write(line.AsSpan(0, Math.Min(line.Length, _limitBytes / 2)));
            _file.Flush();
        }
    }

    private void DropOldest()
    {
        byte[] newest = new byte[Math.Min(_limitBytes / 2, _file.Length)];
        _file.Seek(-newest.Length, SeekOrigin.End);
        _file.ReadExactly(newest);
        int firstWhole = Array.IndexOf(newest, (byte)'\n') + 1;
        _file.SetLength(0);
        _file.Write(newest.AsSpan(firstWhole));
    }
}
