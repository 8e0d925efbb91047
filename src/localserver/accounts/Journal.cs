using System.Text;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>
/// The changes since the whole file was last written, a line for each. A line is quickly added while everybody waits;
/// the whole file is written now and then, aside.
/// </summary>
internal sealed class Journal(string file) : IDisposable
{
    /// <summary>Then it is time to write the whole.</summary>
    private const long LongestBytes = 4 * 1024 * 1024;

    private FileStream? _current;
    private int _number;

    public bool IsLong => _current?.Length > LongestBytes;

    /// <summary>What former runs have left, oldest line first.</summary>
    public IEnumerable<string> ReadAll() => Parts().SelectMany(File.ReadLines);

    /// <summary>All lines are in the file when this returns, and none when it throws.</summary>
    public void Add(string lines)
    {
        if (_current is null)
        {
            // Behind the parts of former runs that were killed: of two lines the later one counts.
            int next = Math.Max(_number, Parts() is [.., var last] ? NumberOf(last) : 0) + 1;
            _current = PrivateStorage.Create($"{file}.changes-{next:D6}", FileMode.CreateNew, FileShare.Read);
            _number = next;
        }

        long end = _current.Length;
        try
        {
            _current.Write(Encoding.UTF8.GetBytes(lines));
        }
        catch
        {
            // A full disk may have had room for the beginning, which the next line would join.
            _current.SetLength(end);
            throw;
        }
    }

    /// <summary>Later changes go into a new part. Gives the parts that the next whole file makes needless.</summary>
    public string[] Turn()
    {
        _current?.Dispose();
        _current = null;
        return Parts();
    }

    public static void Delete(string[] parts)
    {
        foreach (string part in parts)
        {
            SafeFile.Try(() => File.Delete(part));
        }
    }

    public void Dispose() => _current?.Dispose();

    private string[] Parts()
    {
        string full = Path.GetFullPath(file);
        return [.. Directory.EnumerateFiles(Path.GetDirectoryName(full)!, Path.GetFileName(full) + ".changes-*").Order(StringComparer.Ordinal)];
    }

    private static int NumberOf(string part) => int.TryParse(part.AsSpan(part.LastIndexOf('-') + 1), out int number) ? number : 0;
}
